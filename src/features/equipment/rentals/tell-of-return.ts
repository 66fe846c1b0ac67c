import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { tellOfComingWork } from '@features/crews/schedules/tell-of-coming-work';

/** Call this after a rental's status or end was changed. Tells the user about coming plans that expect the machine after its return. */
export function* tellOfReturn(rental: RecordOf<'equipment-rental'>): Flow {
  const { status, endOn, endOnPlanned } = rental;
  const isOver = status === 'complete' || status === 'cancelled';
  const lastDay = isOver ? undefined : (endOn ?? endOnPlanned);
  if (!isOver && !lastDay) return;

  const machine = yield* orIfFailed(rental.load('equipment'), null);
  if (machine) yield* tellOfComingWork(machine, lastDay ?? undefined);
}
