import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { recordLists } from '@data/loading/record-list';
import type { BaseModel } from '@data/records/base-model';
import { classify } from '@lib/text/casing';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { FileAttachmentItem } from './file-attachment-item';
import { FileDropArea } from './file-drop-area';
import { FileUpload } from './file-upload';
import { UploadList } from './upload-list';
import { useUploads } from './uploads';

interface Props {
  /** A saved record, or any light copy of one. */
  of: BaseModel;
  title?: string;
  isReadOnly?: boolean;
  onAttached?: () => void;
  attachedMessage?: string;
  /** Returns the page of a file. Without a page, the file itself opens. */
  linkOf?: (attachment: RecordOf<'file-attachment'>) => LinkTarget | false;
}

class AttachmentLists extends ViewState {
  /** The key is the owner: "42|JobProductionPlan". */
  readonly byOwner = recordLists(this, 'file-attachment', (owner) => ({
    query: { filter: { 'by-attached-to': owner }, include: 'created-by,attached-to' },
    holds: (file, wasReturned) =>
      wasReturned || ownerKey(file.attachedToId, file.attachedToModelName) === owner,
    refreshes: { sinceFilter: 'updated-at-min' },
  }));
}

function ownerKey(id: string | null, type: string | null): string | null {
  return id && type ? `${id}|${classify(type)}` : null;
}

/** Shows a record's files in a card. The user can pick or drop more. */
export const FileAttachments = observer(function FileAttachments({
  of: owner,
  title = 'Attachments',
  isReadOnly,
  onAttached,
  attachedMessage,
  linkOf,
}: Props) {
  const files = useViewState(AttachmentLists, {}).byOwner(ownerKey(owner.id, owner.recordSchema.resource));
  const uploads = useUploads({
    attachedTo: owner,
    attachedMessage,
    onAttached() {
      files.refresh();
      onAttached?.();
    },
  });
  const canAdd = !isReadOnly && !owner.isNew;

  // A new file belongs to its owner before the server has confirmed it. Until then, it shows only among the uploads.
  const attached = files.value?.filter(
    (file) => !uploads.list.some((upload) => upload.fileAttachment === file),
  );

  return (
    <FileDropArea onFiles={canAdd ? uploads.add : undefined}>
      <Card
        title={title}
        icon="paperclip"
        actions={
          canAdd && (
            <FileUpload size="sm" icon="upload" onFiles={uploads.add}>
              Add Files
            </FileUpload>
          )
        }
      >
        {(uploads.list.length === 0 || attached?.length !== 0) && (
          <LoadedList
            aria-label={title}
            from={files}
            items={attached}
            empty={{
              title: 'No files yet',
              description: canAdd ? 'Add photos or documents, or drop them here.' : undefined,
            }}
          >
            {(attachment) => (
              <FileAttachmentItem {...{ attachment, isReadOnly }} link={linkOf?.(attachment) || undefined} />
            )}
          </LoadedList>
        )}
        <UploadList uploads={uploads} />
      </Card>
    </FileDropArea>
  );
});
