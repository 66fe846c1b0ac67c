import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { compact, type Maybe } from '@lib/values/presence';
import { isEndedTenderStatus } from '../tenders/tender-statuses';

/**
 * Takes the unused releases off those offers of the planned shifts that were cancelled or returned. Otherwise, the shift would still list
 * them, but the next truck would have no code, and the plant would send its driver away.
 */
export function* freeReleases(owner: Pick<Owner, 'use'>, shiftIds: readonly Maybe<string>[]): Flow {
  const load = owner.use(QueryAll).perform('material-purchase-order-release', {
    ids: { 'job-schedule-shift': compact(shiftIds) },
    include: ['tender', 'material-transactions'].map((path) => `tender-job-schedule-shift.${path}`),
  });
  const unused = (yield* orIfFailed(load, [])).filter(({ status, tenderJobScheduleShift: offer }) => {
    const hasEnded = !!offer?.cancelledAt || isEndedTenderStatus(offer?.tender?.status);
    // Some plants do not redeem releases. After the first load, nobody knows which of them were used.
    return hasEnded && status !== 'redeemed' && offer?.idsOf('materialTransactions').length === 0;
  });

  const failureMessage = 'Releases are still on the cancelled shift. Take them off in their purchase order.';
  yield* trySave(unused, { tenderJobScheduleShiftId: null }, { failureMessage, failureType: 'warning' });
}
