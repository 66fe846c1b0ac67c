import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import type { ViewPlan } from '@records/lineup-view/plan';
import { loadShiftsOfJobs, PLANS_QUERY } from '@records/lineup-view/queries';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { PlanShiftsPanel } from './plan-shifts-panel';

interface Props {
  planId: string;
  branchId: string;
}

class PlanLoad extends ViewState<Props> {
  readonly plan = modelTask(this, function* (): Flow<ViewPlan> {
    const plan = yield* this.use(Store).find('lineup-view-only.job-production-plan', this.props.planId, {
      ...PLANS_QUERY,
      include: `${PLANS_QUERY.include},lineup-job-production-plans.lineup.lineup-dispatches`,
      reload: true,
    });

    yield* loadShiftsOfJobs(this, plan.idsOf('jobs'));
    return plan;
  });

  override setUp(): void {
    this.watch(() => this.props.planId, this.plan.reload);
  }
}

/** Shows a plan's lineup shifts on a page other than the lineup's, and loads the plan for it. Put this in a card. */
export const PlanLineupShifts = observer(function PlanLineupShifts(props: Props) {
  const { plan: load } = useViewState(PlanLoad, props);
  useRefreshWhileShown(load);

  return (
    <Loaded from={load}>
      {(plan) =>
        plan.lineupJobProductionPlans.length > 0 ? (
          <PlanShiftsPanel plan={plan} branchId={props.branchId} refreshPlan={load.reload} />
        ) : (
          <EmptyState icon="lineup" title="This plan is not on a lineup" isCompact />
        )
      }
    </Loaded>
  );
});
