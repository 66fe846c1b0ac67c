import { useState } from 'react';
import { Button } from 'react-aria-components';
import { Dialog } from '../overlays/dialog';
import { cn } from '../theme/cn';
import { ImageRotation } from './image-rotation';

/** Shows a small image. When the user presses it, it opens in full size and can be turned. `className` sets the small size. */
export function ImageViewer({ src, alt, className }: { src: string; alt: string; className?: string }) {
  const [isEnlarged, setIsEnlarged] = useState(false);

  return (
    <>
      <Button
        aria-label={`Enlarge ${alt}`}
        className={cn(
          'relative size-24 shrink-0 cursor-zoom-in overflow-hidden rounded-control border bg-sunken',
          className,
        )}
        onPress={() => setIsEnlarged(true)}
      >
        <img src={src} alt="" loading="lazy" className="size-full object-cover" />
      </Button>

      <Dialog title={alt} size="xl" isDismissable isOpen={isEnlarged} onClose={() => setIsEnlarged(false)}>
        <ImageRotation src={src} alt={alt} />
      </Dialog>
    </>
  );
}
