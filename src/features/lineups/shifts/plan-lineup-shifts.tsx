import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { loadShiftsOfJobs, PLANS_QUERY } from '@records/lineup-view/queries';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { PlanShiftsPanel } from './plan-shifts-panel';

interface Props {
  planId: string;
  branchId: string;
}

/** Shows a plan's lineup shifts on a page other than the lineup's, and loads the plan for it. Put this in a card. */
export const PlanLineupShifts = observer(function PlanLineupShifts({ planId, branchId }: Props) {
  const store = useService(Store);
  const load = useComputedTask(planId, function* (id) {
    const plan = yield* store.find('lineup-view-only.job-production-plan', id, {
      ...PLANS_QUERY,
      include: `${PLANS_QUERY.include},lineup-job-production-plans.lineup.lineup-dispatches`,
      reload: true,
    });

    yield* loadShiftsOfJobs(store, plan.idsOf('jobs'));
    return plan;
  });
  useRefreshWhileShown(load);

  return (
    <Loaded from={load}>
      {(plan) =>
        plan.lineupJobProductionPlans.length > 0 ? (
          <PlanShiftsPanel plan={plan} branchId={branchId} refreshPlan={load.retry} />
        ) : (
          <EmptyState icon="lineup" title="This plan is not on a lineup" isCompact />
        )
      }
    </Loaded>
  );
});
