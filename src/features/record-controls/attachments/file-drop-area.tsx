import { cn } from '@ui/theme/cn';
import { type DragEvent, type ReactNode, useState } from 'react';

interface Props {
  /** Gets the dropped files. Without this, nothing can be dropped. */
  onFiles: ((files: File[]) => void) | undefined;
  className?: string;
  children: ReactNode;
}

/** Takes files that the user drags onto it. Put a `FileUpload` inside as well, because not everybody can drag. */
export function FileDropArea({ onFiles, className, children }: Props) {
  const [isOver, setIsOver] = useState(false);
  const takes = (event: DragEvent) => onFiles && event.dataTransfer.types.includes('Files');

  function onDragOver(event: DragEvent) {
    if (!takes(event)) return;

    event.preventDefault();
    setIsOver(true);
  }

  function onDrop(event: DragEvent) {
    setIsOver(false);
    if (!takes(event) || event.defaultPrevented) return;

    event.preventDefault();
    onFiles?.([...event.dataTransfer.files]);
  }

  return (
    <div
      className={cn(
        'min-w-0 rounded-card',
        isOver && 'outline-2 outline-offset-2 outline-accent outline-dashed',
        className,
      )}
      {...{ onDragOver, onDrop }}
      onDragLeave={() => setIsOver(false)}
    >
      {children}
    </div>
  );
}
