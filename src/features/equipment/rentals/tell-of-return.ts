import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { tellOfComingWork } from '@features/crews/schedules/tell-of-coming-work';

/** For a rental whose status was changed: a machine that goes back may still be expected on plans to come. */
export function* tellOfReturn(rental: RecordOf<'equipment-rental'>): Flow {
  const machine = rental.status === 'complete' && (yield* orIfFailed(rental.load('equipment'), null));
  if (machine) yield* tellOfComingWork(machine);
}
