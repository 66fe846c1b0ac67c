import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import type { NewStatus } from '@records/plans/status/plan-transitions';

/** With these, a plan leaves Time Card Management, where its time cards are reviewed. */
const HIDES_TIME_CARDS: readonly NewStatus[] = ['abandoned', 'scrapped'];

/** For plans that are about to take a status. Blank without time cards. */
export function useTimeCardsWarning(planIds: readonly string[], newStatus: NewStatus): string {
  const queryAll = useService(QueryAll);
  const plans = useComputedTask(HIDES_TIME_CARDS.includes(newStatus) ? planIds : [], (ids) =>
    queryAll.byIds('job-production-plan', ids, { include: 'time-cards' }),
  );
  const count = sumBy(plans.value, ({ timeCards }) => timeCards.length);

  return count > 0
    ? `${countOf(count, 'time card')} will still be billed, but no longer listed in Time Card Management.`
    : '';
}
