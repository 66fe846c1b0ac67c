import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '../plan-editor';

/** Shifts for the whole of a new plan's day, to be spaced out once it has segments. */
export function* addFirstShifts(
  plan: Plan,
  count: number,
  onSaved: (shift: RecordOf<'job-schedule-shift'>) => void,
): Flow {
  if (count <= 0) return;

  // Its materials may have changed where it starts.
  yield* plan.reload({ include: 'start-site,zombie-job' });
  const { zombieJob: job, startSite, startAt, endAt } = plan;

  for (let made = 0; made < count; made++) {
    onSaved(
      yield* saveValues(plan.use(Store).create('job-schedule-shift'), { job, startSite, startAt, endAt }),
    );
  }
}
