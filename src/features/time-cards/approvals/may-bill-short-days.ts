import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Confirm } from '@ui/overlays/confirm';
import type { ApprovalCard } from './records/approval-card';

/** Asks about days that lack a part of their guaranteed minimum: an invoice holds only what was allocated to its cards. */
export function* mayBillShortDays(
  owner: Pick<Owner, 'use'>,
  cards: readonly Pick<ApprovalCard, 'tenderJobScheduleShiftId'>[],
): Flow<boolean> {
  const shiftIds = uniq(compact(cards.map(({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId)));
  // A blank filter would ask for every day.
  if (shiftIds.length === 0) return true;

  const days = yield* owner.use(QueryAll).perform('trucker-shift-set', {
    filter: { shifts: shiftIds.join(',') },
    meta: { trucker_shift_set: 'shortfall_calculation_details' },
  });
  const short = days.filter(({ pendingShortfallGroups }) => pendingShortfallGroups.length > 0);
  if (short.length === 0) return true;

  return yield* owner.use(Confirm).ask({
    title: 'Bill without the guaranteed minimum?',
    message: `${countOf(short.length, 'driver day')} earned less than guaranteed, and nobody has allocated the rest. These invoices would leave it out.`,
    confirmLabel: 'Generate Invoices',
  });
}
