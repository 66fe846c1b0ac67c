import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { computedTask } from '@core/tasks/computed-task';
import { fromPromise } from '@core/tasks/waits';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { cn } from '../theme/cn';

class MarkdownRenderer extends Service {
  readonly module = computedTask(
    this,
    () => [],
    function* () {
      return yield* fromPromise(() => import('@lib/markup/render-markdown'));
    },
  );
}

interface MarkdownProps {
  text: string | null | undefined;
  /** For what people type into a plain box, such as comments and notes. */
  keepLineBreaks?: boolean;
  className?: string;
}

/** Formatted and sanitised text. It reads as plain text until the renderer, which is fetched on demand, has arrived. */
export const Markdown = observer(function Markdown({ text, keepLineBreaks, className }: MarkdownProps) {
  const { value: renderer } = useService(MarkdownRenderer).module;
  const html = useMemo(
    () => renderer?.renderMarkdown(text, { keepLineBreaks }),
    [renderer, text, keepLineBreaks],
  );

  if (html === undefined) return <div className={cn('prose whitespace-pre-line', className)}>{text}</div>;

  return <div className={cn('prose', className)} dangerouslySetInnerHTML={{ __html: html }} />;
});
