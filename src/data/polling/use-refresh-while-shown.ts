import type { ComputedTask } from '@core/tasks/computed-task';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { reaction } from 'mobx';
import { PageRefresh } from './page-refresh';
import { poll } from './poll';

const EVERY_MS = 60_000;

type Load = Pick<ComputedTask<unknown>, 'retry' | 'wait'>;

class Refresher extends ViewState<{ load: Load }> {
  private readonly pollTask = task(this, function* () {
    yield* poll(this, { every: EVERY_MS }, () => {
      this.props.load.retry();
      return this.props.load.wait();
    });
  });

  override setUp(): void {
    const pageRefresh = this.use(PageRefresh);

    this.pollTask.start();
    this.onDestroy(
      reaction(
        () => pageRefresh.count,
        () => this.props.load.retry(),
      ),
    );
  }
}

/** Loads a panel again each minute and at each `PageRefresh.trigger()`, behind what it is showing. */
export function useRefreshWhileShown(load: Load): void {
  useViewState(Refresher, { load });
}
