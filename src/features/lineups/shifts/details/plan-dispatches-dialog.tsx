import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { DispatchList } from '@features/lineups/dispatching/dispatch-list';
import { formatJobName } from '@lib/labels/job-labels';
import type { ViewLineup } from '@records/lineup-view/lineup';
import type { LineupDispatch } from '@records/lineups/lineup-dispatch';
import { Card } from '@ui/cards/card';
import { Switch } from '@ui/inputs/switch';
import { Dialog } from '@ui/overlays/dialog';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

interface Props {
  panel: PlanShiftsPanelState;
  lineup: ViewLineup;
}

/** The dispatches of the lineup that took a shift of this plan. */
export const PlanDispatchesDialog = observer(function PlanDispatchesDialog({ panel, lineup }: Props) {
  const dispatches = useComputedTask(lineup.idsOf('lineupDispatches'), function* (ids): Flow<
    LineupDispatch[]
  > {
    const ofLineup = yield* panel.use(QueryAll).byIds('lineup-dispatch', ids, {
      include:
        'lineup-dispatch-shifts,created-by,lineup-dispatch-shifts.lineup-job-schedule-shift.job-schedule-shift',
      meta: { 'lineup-dispatch': 'fulfillment_results' },
    });
    const own = new Set<unknown>(panel.jobScheduleShifts.map(({ id }) => id));

    return ofLineup.filter(({ lineupDispatchShifts }) =>
      lineupDispatchShifts.some((taken) => own.has(taken.lineupJobScheduleShift?.jobScheduleShiftId)),
    );
  });

  return (
    <Dialog title="Dispatches" description={formatJobName(panel.plan)} onClose={panel.closeDialog}>
      <Loaded from={dispatches}>
        {(loaded) => <Dispatches dispatches={loaded} afterFulfillment={panel.props.refreshPlan} />}
      </Loaded>
    </Dialog>
  );
});

interface DispatchesProps {
  dispatches: readonly LineupDispatch[];
  afterFulfillment: () => void;
}

const Dispatches = observer(function Dispatches({ dispatches, afterFulfillment }: DispatchesProps) {
  const [showsFailed, setShowsFailed] = useState(true);
  const [showsFulfilled, setShowsFulfilled] = useState(true);
  // A dispatch that the server is still working on always shows.
  const shown = dispatches.filter(
    ({ hasFailed, isSuccessful }) => (showsFailed || !hasFailed) && (showsFulfilled || !isSuccessful),
  );

  return (
    <div className="grid grid-cols-1 gap-3">
      {dispatches.length > 0 && (
        <div className="flex flex-wrap gap-x-6 gap-y-2">
          <Switch label="Failed" value={showsFailed} onChange={setShowsFailed} />
          <Switch label="Fulfilled" value={showsFulfilled} onChange={setShowsFulfilled} />
        </div>
      )}
      {shown.length > 0 ? (
        <Card shouldAnimate={false}>
          <DispatchList dispatchIds={shown.map(({ id }) => id)} afterFulfillment={afterFulfillment} />
        </Card>
      ) : (
        <EmptyState icon="lineup" title="No dispatches" isCompact />
      )}
    </div>
  );
});
