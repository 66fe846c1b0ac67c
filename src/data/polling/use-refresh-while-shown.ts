import type { ComputedTask } from '@core/tasks/computed-task';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { reaction } from 'mobx';
import { PageRefresh } from './page-refresh';
import { poll, type PollOptions } from './poll';

/** A value of `every`: the panel refreshes only when the user returns, and never while they work with it. */
export const WHEN_USER_RETURNS = 24 * 60 * 60_000;

export interface RefreshProps extends Pick<PollOptions, 'isGated'> {
  load: Pick<ComputedTask<unknown>, 'retry' | 'wait' | 'hasStandingFailure'>;
  every?: number;
}

class Refresher extends ViewState<RefreshProps> {
  private readonly pollTask = task(this, { policy: 'drop', captureErrors: true }, function* () {
    const { isGated, every = 60_000 } = this.props;
    const refresh = () => {
      this.props.load.retry();
      return this.props.load.wait();
    };

    // A panel loads when it appears. So it waits its full time once, and then refreshes together with those that do so equally often.
    yield* poll(this, { every, isGated, mostPasses: 1 }, refresh);
    yield* poll(this, { every, isGated, sharedAs: `every ${every} ms` }, refresh);
  });

  /** Refusals end the poll, so this starts it again every ten minutes. A screen on a wall has nobody to press "Try again". */
  private readonly restartTask = task(this, { policy: 'restartable' }, function* () {
    for (; ; yield* sleep(10 * 60_000)) this.pollTask.start();
  });

  override setUp(): void {
    const retry = () => this.props.load.retry();
    this.watch(() => this.props.load.hasStandingFailure, this.restartTask.start);
    this.onDestroy(reaction(() => this.use(PageRefresh).count, retry));
  }
}

/** Reloads a panel each minute, and at each `PageRefresh.trigger()`. The old data shows meanwhile. */
export function useRefreshWhileShown(
  load: RefreshProps['load'],
  options: Omit<RefreshProps, 'load'> = {},
): void {
  useViewState(Refresher, { ...options, load });
}
