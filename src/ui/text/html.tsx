import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { computedTask } from '@core/tasks/computed-task';
import { fromPromise } from '@core/tasks/waits';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { LoadingRows } from '../loading/loading-rows';
import { cn } from '../theme/cn';

class Sanitizer extends Service {
  readonly module = computedTask(
    this,
    () => [],
    function* () {
      return yield* fromPromise(() => import('@lib/markup/sanitize'));
    },
  );
}

interface HtmlProps {
  html: string | null | undefined;
  className?: string;
}

/** Markup that came from outside, sanitised. Nothing of it shows before the sanitiser has arrived. */
export const Html = observer(function Html({ html, className }: HtmlProps) {
  const { value: sanitizer } = useService(Sanitizer).module;
  const safe = useMemo(() => sanitizer?.sanitizeHtml(html ?? ''), [sanitizer, html]);

  if (safe === undefined) return <LoadingRows shape="details" count={2} />;

  return <div className={cn('prose', className)} dangerouslySetInnerHTML={{ __html: safe }} />;
});
