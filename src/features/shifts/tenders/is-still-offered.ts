import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { asShown, recheck } from '@data/persistence/recheck';
import type { Maybe } from '@lib/values/presence';
import { isWithdrawn, openShiftsOf } from '@records/tenders/open-shifts';

interface Shift {
  readonly id: string;
  cancelledAt: Maybe<Date>;
}

interface Offer extends Pick<Owner, 'use'> {
  status: Maybe<string>;
  tenderJobScheduleShifts: readonly Shift[];
}

/** Whether an answer to an offer still means something. The user is told which shifts have been withdrawn meanwhile. */
export function* isStillOffered(tender: Offer, reloadShifts: () => Run<readonly Shift[]>): Flow<boolean> {
  yield* recheck(tender, asShown(openShiftsOf(tender)), {
    noun: 'shift',
    load: reloadShifts,
    whyNot: ({ cancelledAt }) => !!cancelledAt && 'withdrawn',
  });

  return !isWithdrawn(tender);
}
