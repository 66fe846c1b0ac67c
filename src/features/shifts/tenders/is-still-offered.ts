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
 * Returns whether the user may answer the offer as they saw it. If only some of its shifts were withdrawn, a notice says so and
 * the answer counts for the rest. If a start has changed, the user has to look again first.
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
