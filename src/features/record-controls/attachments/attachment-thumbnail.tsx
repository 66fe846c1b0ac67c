import type { RecordOf } from '@core/store/record-types';
import { Icon } from '@ui/icons/icon';
import { ImageViewer } from '@ui/media/image-viewer';
import { observer } from 'mobx-react-lite';

interface Props {
  attachment: Pick<RecordOf<'file-attachment'>, 'fileName' | 'isImage' | 'bestUrl'>;
}

/** Shows an image small, and large after a press. Any other file is an icon. */
export const AttachmentThumbnail = observer(function AttachmentThumbnail({ attachment }: Props) {
  const { fileName, isImage, bestUrl } = attachment;

  if (isImage && bestUrl) return <ImageViewer src={bestUrl} alt={fileName ?? 'Image'} className="size-11" />;

  return (
    <span className="grid size-11 shrink-0 place-items-center rounded-control border bg-sunken text-ink-subtle">
      <Icon name="file" />
    </span>
  );
});
