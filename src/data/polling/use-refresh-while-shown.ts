import type { ComputedTask } from '@core/tasks/computed-task';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { reaction } from 'mobx';
import { PageRefresh } from './page-refresh';
import { poll, type PollOptions } from './poll';

interface Props extends Pick<PollOptions, 'isGated'> {
  load: Pick<ComputedTask<unknown>, 'retry' | 'wait' | 'hasStandingFailure'>;
  every?: number;
}

class Refresher extends ViewState<Props> {
  private readonly pollTask = task(this, { policy: 'drop', captureErrors: true }, function* () {
    const { isGated, every = 60_000 } = this.props;

    yield* poll(this, { every, isGated }, () => {
      this.props.load.retry();
      return this.props.load.wait();
    });
  });

  /** Refusals end the poll. They may be over later, and on a wall nobody tries again. */
  private readonly keepUpTask = task(this, { policy: 'restartable' }, function* () {
    for (; ; yield* sleep(10 * 60_000)) this.pollTask.start();
  });

  override setUp(): void {
    const retry = () => this.props.load.retry();
    this.watch(() => this.props.load.hasStandingFailure, this.keepUpTask.start);
    this.onDestroy(reaction(() => this.use(PageRefresh).count, retry));
  }
}

/** Loads a panel again each minute and at each `PageRefresh.trigger()`, behind what it is showing. */
export function useRefreshWhileShown(load: Props['load'], options: Omit<Props, 'load'> = {}): void {
  useViewState(Refresher, { ...options, load });
}
