import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { asShown, recheck } from '@data/persistence/recheck';
import type { Maybe } from '@lib/values/presence';
import { isWithdrawn, openShiftsOf } from '@records/tenders/open-shifts';

interface Shift {
  readonly id: string;
  startAt: Maybe<Date>;
  cancelledAt: Maybe<Date>;
}

interface Offer extends Pick<Owner, 'use'> {
  status: Maybe<string>;
  tenderJobScheduleShifts: readonly Shift[];
}

const startOf = ({ startAt }: Shift) => startAt?.getTime();

/**
 * Whether an answer to an offer is still about what its user saw. The user is told which shifts have been withdrawn
 * meanwhile, which still leaves the others to be answered, or moved to another time, which does not.
 */
export function* isStillOffered(tender: Offer, reloadShifts: () => Run<readonly Shift[]>): Flow<boolean> {
  const shown = asShown(openShiftsOf(tender), startOf);
  const isMoved = (shift: Shift) => shown.has(shift.id) && shown.get(shift.id) !== startOf(shift);

  yield* recheck(tender, shown, {
    noun: 'shift',
    load: reloadShifts,
    whyNot: (shift) => (shift.cancelledAt ? 'withdrawn' : isMoved(shift) && 'at another time'),
  });

  return !isWithdrawn(tender) && !openShiftsOf(tender).some(isMoved);
}
