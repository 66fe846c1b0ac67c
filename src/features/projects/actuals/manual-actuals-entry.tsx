import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import type { CostItem } from '@features/projects/estimates/estimate-parent';
import { sortBy } from '@lib/lists/sort-by';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ActualsForm } from './actuals-form';

type PlanItem = RecordOf<'job-production-plan-project-phase-revenue-item'>;

/** Returns the costs that users enter themselves. The server's spelling of "direct" varies in case. */
export function directCostItemsOf({ projectPhaseRevenueItem }: PlanItem): CostItem[] {
  return (projectPhaseRevenueItem?.projectPhaseCostItems ?? []).filter(
    (cost) => cost.quantityStrategy?.toLowerCase() === 'direct',
  );
}

/**
 * Enters a day's quantity of one revenue item on a plan's page. Costs that come from no ticket or time card can be entered, too.
 */
export const ManualActualsEntry = observer(function ManualActualsEntry(props: {
  item: PlanItem;
  jobProductionPlanId: string;
}) {
  const { item, jobProductionPlanId } = props;
  const itemId = item.projectPhaseRevenueItemId ?? '';

  const actuals = useQueryAll('project-phase-revenue-item-actual', {
    filter: { project_phase_revenue_item: itemId, job_production_plan: jobProductionPlanId },
    include: 'created-by',
  });

  return (
    <Loaded from={actuals} isInset={false}>
      {(found) => (
        <ActualsForm
          projectPhaseRevenueItemActualId={sortBy(found, ({ id }) => Number(id)).at(-1)?.id}
          projectPhaseRevenueItemId={itemId}
          jobProductionPlanId={jobProductionPlanId}
          jobProductionPlanProjectPhaseRevenueItemId={item.id}
          costItemIds={directCostItemsOf(item).map(({ id }) => id)}
          showMinimal
        />
      )}
    </Loaded>
  );
});
