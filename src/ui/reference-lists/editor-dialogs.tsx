import type { BaseModel } from '@data/records/base-model';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Dialog } from '@ui/overlays/dialog';
import { MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import type { ReferenceEditor } from './reference-editor';
import { ReferenceForm } from './reference-form';
import { nameOf } from './reference-list';

/** Returns the menu item that asks before a delete. Returns false if the user may not delete the record. */
export function deleteItem(editor: ReferenceEditor, record: BaseModel) {
  return (
    editor.canDelete(record) && (
      <MenuItem icon="trash-alt" isDestructive onClick={() => editor.askToDelete(record)}>
        Delete
      </MenuItem>
    )
  );
}

/** Shows the form of the editor, or its question before a delete. If the server refuses, the dialog stays open with the error. */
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
