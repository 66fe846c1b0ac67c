import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { tryDelete } from '@data/persistence/try-save';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { ListItem } from '@ui/lists/list-item';
import { Spinner } from '@ui/loading/spinner';
import { OutsideLink } from '@ui/navigation/outside-link';
import { Confirm } from '@ui/overlays/confirm';
import { MenuItem } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AttachmentThumbnail } from './attachment-thumbnail';

interface Props {
  attachment: RecordOf<'file-attachment'>;
  isReadOnly?: boolean;
  /** Hides who has added the file and when, if the screen around it says so already. */
  isBylineHidden?: boolean;
  /** A page about the file, which opens instead of the file. */
  link?: LinkTarget;
  onDeleteFileAttachment?: (attachment: RecordOf<'file-attachment'>) => void;
}

/** Shows a file as a row of a list. The user can open, rename and delete it. */
export const FileAttachmentItem = observer(function FileAttachmentItem(props: Props) {
  const { attachment, isReadOnly, isBylineHidden, link, onDeleteFileAttachment } = props;
  const confirm = useService(Confirm);
  const formatWhen = useFormatWhen();
  const [isRenaming, setIsRenaming] = useState(false);

  const deleteTask = useTask({ policy: 'drop' }, function* () {
    const question = {
      title: `Delete ${attachment.fileName ?? 'this file'}?`,
      confirmLabel: 'Delete File',
      isDestructive: true,
    };
    if (!(yield* confirm.ask(question))) return;

    yield* tryDelete(attachment, { onSuccess: () => onDeleteFileAttachment?.(attachment) });
  });

  const menu = (
    <>
      <MenuItem icon="edit" onClick={() => setIsRenaming(true)}>
        Rename
      </MenuItem>
      <MenuItem icon="trash-alt" isDestructive isDisabled={attachment.isSaving} onClick={deleteTask.start}>
        Delete
      </MenuItem>
    </>
  );

  return (
    <ListItem
      leading={<AttachmentThumbnail attachment={attachment} />}
      link={link}
      title={
        link ? (
          attachment.fileName
        ) : (
          <OutsideLink href={attachment.bestUrl}>{attachment.fileName}</OutsideLink>
        )
      }
      subtitle={
        !isBylineHidden && joinPresent([attachment.createdBy?.name, formatWhen(attachment.createdAt)], ' · ')
      }
      aside={attachment.isDeleted ? <Spinner /> : undefined}
      menu={!isReadOnly && menu}
    >
      {isRenaming && <RenameDialog attachment={attachment} onClose={() => setIsRenaming(false)} />}
    </ListItem>
  );
});

const RenameDialog = observer(function RenameDialog({
  attachment,
  onClose,
}: Pick<Props, 'attachment'> & { onClose: () => void }) {
  const extension = attachment.fileName?.includes('.') ? `.${attachment.fileExtension ?? ''}` : '';

  const form = useForm({
    model: useFormValues({ fileName: attachment.fileNameWithoutExtension ?? '' }),
    rules: () => ({ fileName: validates.presence() }),
    submit(values) {
      const { fileName } = editsOf(values, attachment);
      return saveValues(attachment, fileName ? { fileName: `${fileName.trim()}${extension}` } : {});
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Rename File" onClose={onClose}>
      <TextInput {...form.field('fileName')} suffix={extension} takesFocus />
    </FormDialog>
  );
});
