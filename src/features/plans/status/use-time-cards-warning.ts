import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { NewStatus } from '@records/plans/status/plan-transitions';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';

/** With these, a plan leaves Time Card Management, where its time cards are reviewed. */
const HIDES_TIME_CARDS: readonly NewStatus[] = ['abandoned', 'scrapped'];

/** With these, the server cancels the plan's shifts, and a driver who is there already can enter no time card. */
const CANCELS_SHIFTS: readonly NewStatus[] = ['abandoned', 'cancelled'];

/** For plans that are about to take a status. Blank where no driver's hours are at stake. */
export function useTimeCardsWarning(planIds: readonly string[], newStatus: NewStatus): string {
  const queryAll = useService(QueryAll);
  const plans = useComputedTask(HIDES_TIME_CARDS.includes(newStatus) ? planIds : [], (ids) =>
    queryAll.byIds('job-production-plan', ids, { include: 'time-cards' }),
  );
  const unpaidWork = useComputedTask(CANCELS_SHIFTS.includes(newStatus) ? planIds : [], (ids) =>
    warningOfUnpaidWork(queryAll, ids, 'job-production-plan'),
  );
  const count = sumBy(plans.value, ({ timeCards }) => timeCards.length);

  return joinPresent([
    count > 0 &&
      `${countOf(count, 'time card')} will still be billed, but no longer listed in Time Card Management.`,
    unpaidWork.value,
  ]);
}
