import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { DispatchList } from '@features/lineups/dispatching/dispatch-list';
import { formatJobName } from '@lib/labels/job-labels';
import type { ViewLineup } from '@records/lineup-view/lineup';
import { Card } from '@ui/cards/card';
import { Dialog } from '@ui/overlays/dialog';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

interface Props {
  panel: PlanShiftsPanelState;
  lineup: ViewLineup;
}

/** The dispatches of the lineup that took a shift of this plan. */
export const PlanDispatchesDialog = observer(function PlanDispatchesDialog({ panel, lineup }: Props) {
  const dispatchIds = useComputedTask(lineup.idsOf('lineupDispatches'), function* (ids): Flow<string[]> {
    const dispatches = yield* panel.use(QueryAll).byIds('lineup-dispatch', ids, {
      include:
        'lineup-dispatch-shifts,created-by,lineup-dispatch-shifts.lineup-job-schedule-shift.job-schedule-shift',
      meta: { 'lineup-dispatch': 'fulfillment_results' },
    });
    const own = new Set<unknown>(panel.jobScheduleShifts.map(({ id }) => id));

    return dispatches
      .filter(({ lineupDispatchShifts }) =>
        lineupDispatchShifts.some((taken) => own.has(taken.lineupJobScheduleShift?.jobScheduleShiftId)),
      )
      .map(({ id }) => id);
  });

  return (
    <Dialog title="Dispatches" description={formatJobName(panel.plan)} onClose={panel.closeDialog}>
      <Loaded from={dispatchIds}>
        {(ids) => (
          <Card shouldAnimate={false}>
            <DispatchList dispatchIds={ids} afterFulfillment={panel.props.refreshPlan} />
          </Card>
        )}
      </Loaded>
    </Dialog>
  );
});
