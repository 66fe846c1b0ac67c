import type { ComputedTask } from '@core/tasks/computed-task';
import { task } from '@core/tasks/task';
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

  override setUp(): void {
    // Refusals, which the load itself shows, end the poll until the user tries again.
    this.watch(() => this.props.load.hasStandingFailure, this.pollTask.start);
    this.onDestroy(
      reaction(
        () => this.use(PageRefresh).count,
        () => this.props.load.retry(),
      ),
    );
  }
}

/** Loads a panel again each minute and at each `PageRefresh.trigger()`, behind what it is showing. */
export function useRefreshWhileShown(load: Props['load'], options: Omit<Props, 'load'> = {}): void {
  useViewState(Refresher, { ...options, load });
}
