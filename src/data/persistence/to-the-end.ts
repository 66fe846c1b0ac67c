import type { Owner } from '@core/services/owner';
import { outliving, type Run, type Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { Store } from '../store/store';

/**
 * Runs several steps to the end, even if the user leaves the page. The tasks that it performs go on, too. If the user reloads the
 * page meanwhile, they are asked first. A form's submit does all this by itself.
 */
export function toTheEnd<O extends Pick<Owner, 'use'>, T>(owner: O, work: (this: O) => Work<T>): Run<T> {
  const run = outliving(() => spawn(owner.use(Store), () => work.call(owner)));
  run.onFinish(owner.use(UnsavedWork).add());
  return run;
}
