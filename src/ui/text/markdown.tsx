import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { computedTask } from '@core/tasks/computed-task';
import { fromPromise } from '@core/tasks/waits';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { cn } from '../theme/cn';
import { Prose, useImageChoice } from './prose';

class MarkdownRenderer extends Service {
  readonly module = computedTask(
    this,
    () => [],
    () => fromPromise(() => import('@lib/markup/render-markdown')),
  );
}

interface MarkdownProps {
  text: string | null | undefined;
  /** Set this for texts that people type into a plain box, such as comments and notes. */
  keepLineBreaks?: boolean;
  /**
   * Set this for texts that a machine has written from other people's texts. These could make it put private data into the
   * address of an image.
   */
  hasOwnImagesOnly?: boolean;
  className?: string;
}

/**
 * Shows Markdown without anything unsafe. Images from other hosts load only when the reader asks for them. Until the renderer has
 * loaded, the plain text shows.
 */
export const Markdown = observer(function Markdown({
  text,
  keepLineBreaks,
  hasOwnImagesOnly,
  className,
}: MarkdownProps) {
  const { value: renderer } = useService(MarkdownRenderer).module;
  const { imagesFrom, showImages } = useImageChoice(text);
  const html = useMemo(
    () => renderer?.renderMarkdown(text, { keepLineBreaks, imagesFrom }),
    [renderer, text, keepLineBreaks, imagesFrom],
  );

  if (html === undefined) return <div className={cn('prose whitespace-pre-line', className)}>{text}</div>;

  return (
    <Prose
      sanitizedHtml={html}
      className={className}
      onShowImages={hasOwnImagesOnly ? undefined : showImages}
    />
  );
});
