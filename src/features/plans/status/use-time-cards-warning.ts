import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';

/** For a plan that is about to leave Time Card Management, where its time cards are reviewed. Blank without time cards. */
export function useTimeCardsWarning(planId: string | null): string {
  const store = useService(Store);
  const cards = useComputedTask(planId, function* (id) {
    if (!id) return [];
    const plan = yield* store.find('job-production-plan', id);

    return yield* plan.reloadRelationship('timeCards');
  });
  const count = cards.value?.length ?? 0;

  return count > 0
    ? `${countOf(count, 'time card')} will still be billed, but no longer listed in Time Card Management.`
    : '';
}
