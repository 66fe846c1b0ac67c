import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { tellOfComingWork } from '@features/crews/schedules/tell-of-coming-work';

/**
 * Call this after a rental's status was changed. If the machine goes back, or never comes, it tells the user about coming plans that
 * expect it.
 */
export function* tellOfReturn(rental: RecordOf<'equipment-rental'>): Flow {
  if (rental.status !== 'complete' && rental.status !== 'cancelled') return;

  const machine = yield* orIfFailed(rental.load('equipment'), null);
  if (machine) yield* tellOfComingWork(machine);
}
