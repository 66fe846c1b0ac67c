import { refusal } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import type { Shift } from '../frame/shift';
import { AsyncDriverAssigner } from './async-driver-assigner';

/** The driver and the trailer to save in a working shift. */
export interface Manning {
  sellerOperationsContactId?: Maybe<string>;
  trailerId?: Maybe<string>;
}

/**
 * Makes a second planned shift that takes over some of the loads, with a driver and a trailer if they are given. Returns its working shift,
 * if the trucker has accepted it. Call `checkWhatIsLeft` before the first split of a save.
 */
export function* splitShift(
  owner: Pick<Owner, 'use'>,
  jobScheduleShift: RecordOf<'job-schedule-shift'>,
  taken: WritableValues<RecordOf<'job-schedule-shift-split'>>,
  { sellerOperationsContactId: driverId, trailerId }: Manning,
): Flow<Maybe<Shift>> {
  const { newJobScheduleShift: shift } = yield* saveValues(
    owner.use(Store).create('job-schedule-shift-split', { jobScheduleShift }),
    taken,
    // Also loads the first shift again, because the new one has taken some of its loads.
    { include: 'job-schedule-shift,new-job-schedule-shift.accepted-broker-tender-job-schedule-shift' },
  );
  const workingShift = shift?.acceptedBrokerTenderJobScheduleShift;
  if (!shift || !(driverId || trailerId)) return workingShift;

  const manning = {
    ...(driverId && { sellerOperationsContactId: driverId }),
    ...(trailerId && { trailerId }),
  };

  // The split stands even when its driver or trailer is refused, so that is only a notice.
  if (workingShift) yield* trySave(workingShift, manning);
  else {
    const { acceptedTruckerId: truckerId } = jobScheduleShift;
    const waiting = { jobScheduleShiftId: shift.id, truckerId, driverId, trailerId, autoAcceptTender: false };
    owner.use(AsyncDriverAssigner).addShiftAssignment(waiting);
  }
  return workingShift;
}

/**
 * Fails if the shift has changed since it was shown, because two trucks would come for the same loads. A colleague may have split it, or an
 * earlier try may have worked although its response was lost.
 */
export function* checkWhatIsLeft(shift: RecordOf<'job-schedule-shift'>): Flow {
  const whatIsLeft = () =>
    [shift.expectedMaterialTransactionCount, shift.expectedMaterialTransactionTons].join();

  const shown = whatIsLeft();
  // A trucker may not be allowed to read the planned shift. Then the split goes on without this check.
  yield* orIfRefused(shift.reload(), shift);
  if (whatIsLeft() === shown) return;

  throw refusal('This shift was split or changed meanwhile. Look at what is left before you try again.');
}
