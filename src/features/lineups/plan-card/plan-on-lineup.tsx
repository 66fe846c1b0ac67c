import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { DispatchList } from '@features/lineups/dispatching/dispatch-list';
import { DispatchSummary } from '@features/lineups/dispatching/dispatch-summary';
import { ReleaseSections } from '@features/lineups/releases/releases-card';
import { PlanLineupShifts } from '@features/lineups/shifts/plan-lineup-shifts';
import { useLineupBranchId } from '@features/lineups/shifts/use-lineup-branch-id';
import { TruckersList } from '@features/lineups/truckers/truckers-list';
import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { countOf } from '@lib/text/pluralize';
import type { ViewLineup } from '@records/lineup-view/lineup';
import { loadShiftsWaitingForDispatch } from '@records/lineup-view/queries';
import { CardSection } from '@ui/cards/card-section';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

interface Props {
  plan: RecordOf<'job-production-plan'>;
  lineupId: string;
}

class PlanOnLineupState extends ViewState<Props> {
  readonly lineup = modelTask(this, function* (): Flow<ViewLineup> {
    const lineup = yield* this.use(Store).find('lineup-view-only.lineup', this.props.lineupId, {
      reload: true,
      include: [
        'customer',
        'lineup-job-schedule-shifts',
        'lineup-job-schedule-shifts.job-schedule-shift',
        'lineup-job-schedule-shifts.job-schedule-shift.job',
        'lineup-dispatches',
        'lineup-dispatches.lineup-dispatch-shifts',
      ],
    });

    yield* loadShiftsWaitingForDispatch(this, [lineup.id]);
    return lineup;
  });

  override setUp(): void {
    this.watch(() => this.props.lineupId, this.lineup.reload);
  }

  readonly reloadLineup = (): Run<ViewLineup> => {
    this.lineup.reload();
    return this.lineup.wait();
  };

  /** A dispatch takes the whole lineup, so the planner is told whose shifts would go out with theirs. */
  get readiness(): string {
    const waiting =
      this.lineup.value?.lineupJobScheduleShifts.filter((shift) => shift.isWaitingForDispatch) ?? [];
    const ofOtherJobs = waiting.filter(
      (shift) => shift.jobScheduleShift?.job?.jobProductionPlanId !== this.props.plan.id,
    );
    if (waiting.length === 0) return 'No shifts are ready to dispatch.';

    const others = ofOtherJobs.length > 0 ? `, ${ofOtherJobs.length} of them on other jobs` : '';
    return `${countOf(waiting.length, 'shift')} ready to dispatch${others}.`;
  }
}

export const PlanOnLineup = observer(function PlanOnLineup(props: Props) {
  const state = useViewState(PlanOnLineupState, props);
  const { reload } = state.lineup;
  // Undefined for a foreman, who may edit the plan, but not send out the trucks of other jobs.
  const branchId = useLineupBranchId();
  // Dispatchers mark shifts as ready on the lineup's own page.
  useRefreshWhileShown(state.lineup);

  return (
    <Loaded from={state.lineup}>
      {(lineup) => (
        <>
          <List>
            <ListItem
              icon="lineup"
              title={lineupLabel(lineup)}
              subtitle={`This plan is on it. ${state.readiness}`}
              link={{
                to: 'browse.branches.show.customers.show.lineups.show',
                params: {
                  branch_id: props.plan.brokerId ?? branchId ?? '',
                  customer_id: lineup.customerId ?? '',
                  lineup_id: lineup.id,
                },
              }}
            />
          </List>

          {branchId && (
            <>
              <DispatchSummary lineup={lineup} afterDispatch={state.reloadLineup} />
              <DispatchList dispatchIds={lineup.idsOf('lineupDispatches')} afterFulfillment={reload} />
              <CardSection isInitiallyOpen={false} title="Truckers" summary="Grades and recent work">
                <TruckersList lineup={lineup} branchId={branchId} />
              </CardSection>
            </>
          )}
          {branchId && lineup.startAtMin && lineup.startAtMax && (
            <>
              <ReleaseSections
                branchId={branchId}
                customerId={lineup.customerId ?? undefined}
                window={{ startAtMin: lineup.startAtMin, startAtMax: lineup.startAtMax }}
              />
              <CardSection isInitiallyOpen={false} title="Shifts" summary="Truckers, drivers and releases">
                <PlanLineupShifts planId={props.plan.id} branchId={branchId} />
              </CardSection>
            </>
          )}
        </>
      )}
    </Loaded>
  );
});
