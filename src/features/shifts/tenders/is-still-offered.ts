import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { asShown, recheck } from '@data/persistence/recheck';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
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
 * meanwhile, which still leaves the others to be answered. New times must be seen first.
 */
export function* isStillOffered(tender: Offer, reloadShifts: () => Run<readonly Shift[]>): Flow<boolean> {
  const shown = asShown(openShiftsOf(tender), startOf);

  yield* recheck(tender, shown, {
    noun: 'shift',
    load: reloadShifts,
    whyNot: ({ cancelledAt }) => !!cancelledAt && 'withdrawn',
  });

  const isMoved = openShiftsOf(tender).some(
    (shift) => shown.has(shift.id) && shown.get(shift.id) !== startOf(shift),
  );
  if (isMoved)
    tender
      .use(FlashMessages)
      .warning('The times of this offer have changed meanwhile. Look at the new ones, then answer again.');

  return !isMoved && !isWithdrawn(tender);
}
