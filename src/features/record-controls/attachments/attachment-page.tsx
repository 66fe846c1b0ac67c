import { useParam } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { List } from '@ui/lists/list';
import { ImageViewer } from '@ui/media/image-viewer';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { FileAttachmentItem } from './file-attachment-item';

interface Props {
  /** The load of the record that has the file. */
  from: Loadable<{ readonly fileAttachments: readonly RecordOf<'file-attachment'>[] }>;
  /** What the record is called, such as "time card". */
  ownerKind: string;
}

/** Shows the file that the address names. A photo can be turned and enlarged. */
export const AttachmentPage = observer(function AttachmentPage({ from, ownerKind }: Props) {
  const id = useParam('file_attachment_id');
  const attachment = from.value?.fileAttachments.find((each) => each.id === id);

  return (
    <PageLayout title={attachment?.fileName ?? 'Attachment'} icon="file-attachment">
      <Loaded from={from}>
        {() =>
          attachment ? (
            <>
              <List>
                <FileAttachmentItem attachment={attachment} isReadOnly />
              </List>
              {attachment.isImage && attachment.bestUrl && (
                <ImageViewer src={attachment.bestUrl} alt={attachment.fileName ?? ''} />
              )}
            </>
          ) : (
            <EmptyState icon="file-attachment" title={`This ${ownerKind} has no such attachment`} />
          )
        }
      </Loaded>
    </PageLayout>
  );
});
