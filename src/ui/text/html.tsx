import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { computedTask } from '@core/tasks/computed-task';
import { fromPromise } from '@core/tasks/waits';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { LoadingRows } from '../loading/loading-rows';
import { Prose, useImageChoice } from './prose';

class Sanitizer extends Service {
  readonly module = computedTask(
    this,
    () => [],
    () => fromPromise(() => import('@lib/markup/sanitize')),
  );
}

/** Shows HTML from outside, without anything unsafe. Nothing shows until the code for this has loaded. */
export const Html = observer(function Html({ html }: { html: string | null | undefined }) {
  const { value: sanitizer } = useService(Sanitizer).module;
  const { imagesFrom, showImages } = useImageChoice(html);
  const safe = useMemo(
    () => sanitizer?.sanitizeHtml(html ?? '', { imagesFrom }),
    [sanitizer, html, imagesFrom],
  );

  if (safe === undefined) return <LoadingRows shape="details" count={2} />;

  return <Prose sanitizedHtml={safe} onShowImages={showImages} />;
});
