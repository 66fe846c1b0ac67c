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
  /** For what people type into a plain box, such as comments and notes. */
  keepLineBreaks?: boolean;
  /** For what a machine wrote from texts of others: they could have it send what it knows along with an image's address. */
  hasOwnImagesOnly?: boolean;
  className?: string;
}

/**
 * Formatted and sanitised text, with images of other hosts only once the reader asks. It reads as plain text until the
 * renderer, which is fetched on demand, has arrived.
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
