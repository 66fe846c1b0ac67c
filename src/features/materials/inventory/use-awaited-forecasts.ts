import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { poll } from '@data/polling/poll';
import { compact, type Maybe } from '@lib/values/presence';
import type { InventoryChange } from '@records/inventory/inventory-change';

export const FORECAST_INCLUDES =
  'material-site,material-type,material-site.material-supplier,material-type.material-supplier';

const SHORTEST_PAUSE = 5000;
const LONGEST_PAUSE = 60_000;

class AwaitedForecasts extends ViewState<{ ids: readonly string[] }> {
  private readonly followTask = task(this, { policy: 'restartable' }, function* () {
    let pause = 0;
    const every = () => (pause = Math.min(pause + SHORTEST_PAUSE, LONGEST_PAUSE));

    yield* poll(this, { every }, () =>
      this.use(QueryAll).perform('inventory-change', {
        filter: { id: this.props.ids.join(',') },
        include: FORECAST_INCLUDES,
      }),
    );
  });

  override setUp(): void {
    this.watch(
      () => this.props.ids.join(','),
      (ids) => (ids ? this.followTask.start() : this.followTask.cancelAll()),
    );
  }
}

/** Loads the shown forecasts again until the server has finished them. It starts with a request every five seconds. */
export function useAwaitedForecasts(changes: Maybe<readonly InventoryChange[]>): void {
  useViewState(AwaitedForecasts, {
    ids: compact(changes?.map(({ id, isNew, calculatedAt }) => !isNew && !calculatedAt && id)),
  });
}
