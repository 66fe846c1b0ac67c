import type { RecordOf } from '@core/store/record-types';
import { Icon } from '@ui/icons/icon';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { Button } from 'react-aria-components';
import { ImageRotation } from './image-rotation';

const FRAME = 'size-11 shrink-0 overflow-hidden rounded-control border bg-sunken';

interface Props {
  attachment: Pick<RecordOf<'file-attachment'>, 'fileName' | 'isImage' | 'bestUrl'>;
}

/** A small picture that a press enlarges; for any other file, an icon. */
export const AttachmentThumbnail = observer(function AttachmentThumbnail({ attachment }: Props) {
  const [isEnlarged, setIsEnlarged] = useState(false);
  const { isImage, bestUrl } = attachment;
  const name = attachment.fileName ?? 'Image';

  if (!isImage || !bestUrl) {
    return (
      <span className={`${FRAME} grid place-items-center text-ink-subtle`}>
        <Icon name="file" />
      </span>
    );
  }

  return (
    <>
      <Button
        aria-label={`Enlarge ${name}`}
        className={`${FRAME} cursor-zoom-in`}
        onPress={() => setIsEnlarged(true)}
      >
        <img src={bestUrl} alt="" loading="lazy" className="size-full object-cover" />
      </Button>

      <Dialog title={name} size="xl" isDismissable isOpen={isEnlarged} onClose={() => setIsEnlarged(false)}>
        <ImageRotation src={bestUrl} alt={name} />
      </Dialog>
    </>
  );
});
