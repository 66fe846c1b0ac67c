import { useState } from 'react';
import { Button } from 'react-aria-components';
import { Dialog } from '../overlays/dialog';
import { cn } from '../theme/cn';

/** An image that a press enlarges. */
export function ImageViewer({ src, alt, className }: { src: string; alt: string; className?: string }) {
  const [isEnlarged, setIsEnlarged] = useState(false);

  return (
    <>
      <Button className="relative cursor-zoom-in rounded-control" onPress={() => setIsEnlarged(true)}>
        <img src={src} alt={alt} className={cn('rounded-control border object-cover', className)} />
      </Button>

      <Dialog title={alt} size="xl" isDismissable isOpen={isEnlarged} onClose={() => setIsEnlarged(false)}>
        <img src={src} alt="" className="mx-auto rounded-control" />
      </Dialog>
    </>
  );
}
