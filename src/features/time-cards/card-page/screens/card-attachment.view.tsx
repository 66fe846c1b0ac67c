import { useParam, useRoute } from '@core/router/use-route';
import { FileAttachmentItem } from '@features/record-controls/attachments/file-attachment-item';
import { List } from '@ui/lists/list';
import { ImageViewer } from '@ui/media/image-viewer';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { TimeCardRoute } from './time-card.route';

export const CardAttachmentView = observer(function CardAttachmentView() {
  const { modelTask } = useRoute(TimeCardRoute);
  const id = useParam('file_attachment_id');
  const attachment = modelTask.value?.fileAttachments.find((each) => each.id === id);

  return (
    <PageLayout title={attachment?.fileName ?? 'Attachment'} icon="file-attachment">
      <Loaded from={modelTask}>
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
            <EmptyState icon="file-attachment" title="This time card has no such attachment" />
          )
        }
      </Loaded>
    </PageLayout>
  );
});
