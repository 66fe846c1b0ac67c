import type { Owner } from '@core/services/owner';
import { outliving, type Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { Store } from '../store/store';

/**
 * Runs work of several steps to its end, also if the user leaves the page. The tasks that it performs go on too. Until then,
 * reloading the page asks first. A form's submit does this by itself.
 */
export function toTheEnd<O extends Pick<Owner, 'use'>, T>(owner: O, work: (this: O) => Work<T>): Run<T> {
  const run = outliving(() => spawn(owner.use(Store), () => work.call(owner)));
  run.onFinish(owner.use(UnsavedWork).add());
  return run;
}
