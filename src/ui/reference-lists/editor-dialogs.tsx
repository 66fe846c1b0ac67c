import type { BaseModel } from '@data/records/base-model';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Dialog } from '@ui/overlays/dialog';
import { MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import type { ReferenceEditor } from './reference-editor';
import { ReferenceForm } from './reference-form';
import { nameOf } from './reference-list';

/** The menu item that opens the question, or nothing for a record that may not be deleted. */
export function deleteItem(editor: ReferenceEditor, record: BaseModel) {
  return (
    editor.canDelete(record) && (
      <MenuItem icon="trash-alt" isDestructive onClick={() => editor.askToDelete(record)}>
        Delete
      </MenuItem>
    )
  );
}

/** The editor's form, or its question before a delete, which stays open with the server's words if that refuses. */
export const EditorDialogs = observer(function EditorDialogs({ editor }: { editor: ReferenceEditor }) {
  const { editing, deleting, destroyTask, close } = editor;
  const { list, afterSave } = editor.props;

  if (editing) {
    return (
      <ReferenceForm
        isDialog
        list={list}
        record={editing}
        onCancel={close}
        afterSave={() => {
          close();
          afterSave?.();
        }}
      />
    );
  }

  if (!deleting) return null;

  return (
    <Dialog
      title={`Delete ${list.kind}`}
      size="sm"
      onClose={close}
      actions={
        <>
          <Btn isDisabled={destroyTask.isRunning} onClick={close}>
            Cancel
          </Btn>
          <Btn variant="danger" isPending={destroyTask.isRunning} onClick={() => destroyTask.start(deleting)}>
            Delete
          </Btn>
        </>
      }
    >
      <p className="wrap-break-word">
        Delete <strong className="font-semibold">{nameOf(deleting, list)}</strong>? This cannot be undone.
      </p>
      <ServerErrors errors={destroyTask.last?.value ?? []} className="mt-4" />
    </Dialog>
  );
});
