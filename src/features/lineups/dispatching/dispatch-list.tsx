import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { sortByDescending } from '@lib/lists/sort-by';
import { compact } from '@lib/values/presence';
import type { LineupDispatch } from '@records/lineups/lineup-dispatch';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { DispatchItem } from './dispatch-item';

const FOLLOW_EVERY_MS = 2000;

interface Props {
  dispatchIds: readonly string[];
  /** Called when the server has finished the running dispatches, because their shifts have changed. */
  afterFulfillment: () => void;
}

class DispatchListState extends ViewState<Props> {
  readonly fullDispatches = modelTask(this, function* (): Flow<LineupDispatch[]> {
    return yield* this.fetch(this.props.dispatchIds);
  });

  override setUp(): void {
    this.watch(() => this.props.dispatchIds, this.fullDispatches.reload);
    this.watch(
      () => this.pendingIds,
      (ids) => ids.length > 0 && this.followTask.start(),
    );
  }

  get lineupDispatches(): LineupDispatch[] {
    const dispatches = this.props.dispatchIds.map((id) => this.use(Store).peek('lineup-dispatch', id));
    return sortByDescending(compact(dispatches), (dispatch) => dispatch.createdAt?.getTime());
  }

  private get pendingIds(): string[] {
    return this.lineupDispatches.filter((dispatch) => dispatch.isPending).map(({ id }) => id);
  }

  private followTask = task(this, { policy: 'drop' }, function* (): Flow {
    const until = () => this.pendingIds.length === 0;

    yield* poll(this, { every: FOLLOW_EVERY_MS, until }, () => this.fetch(this.pendingIds));
    this.props.afterFulfillment();
  });

  private *fetch(ids: readonly string[]): Flow<LineupDispatch[]> {
    return yield* this.use(QueryAll).byIds('lineup-dispatch', ids, {
      include: [
        'lineup',
        'lineup.customer',
        'lineup-dispatch-shifts',
        'lineup-dispatch-shifts.lineup-job-schedule-shift',
        'lineup-dispatch-shifts.lineup-job-schedule-shift.job-schedule-shift',
        'created-by',
      ],
      meta: {
        'lineup-dispatch': 'fulfillment_results',
        job_schedule_shift: 'job_production_plan_job_name,job_production_plan_job_number',
      },
    });
  }
}

/** Lists the dispatches, newest first, and reloads those that the server is still working on. */
export const DispatchList = observer(function DispatchList(props: Props) {
  const { fullDispatches, lineupDispatches } = useViewState(DispatchListState, props);
  // Refreshes old dispatches too, because a dispatch loses its shifts when their plan leaves the lineup.
  useRefreshWhileShown(fullDispatches);
  if (props.dispatchIds.length === 0) return null;

  return (
    <LoadedList
      aria-label="Dispatches"
      size="sm"
      from={fullDispatches}
      items={lineupDispatches}
      empty={{ icon: 'lineup', title: 'No dispatches' }}
    >
      {(dispatch) => <DispatchItem lineupDispatch={dispatch} afterQueue={fullDispatches.reload} />}
    </LoadedList>
  );
});
