import type { Owner } from '@core/services/owner';
import { outliving, type Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { Store } from '../store/store';

/**
 * For work of several steps that must not end half-way: it goes on when its caller is cancelled, as by leaving the page.
 * So do the tasks that it performs, although their owner may have gone. A form's submit runs in this way by itself.
 * Until its end it counts as unsaved, so that no reload cuts it off.
 */
export function toTheEnd<O extends Pick<Owner, 'use'>, T>(owner: O, work: (this: O) => Work<T>): Run<T> {
  const run = outliving(() => spawn(owner.use(Store), () => work.call(owner)));
  run.onFinish(owner.use(UnsavedWork).add());
  return run;
}
