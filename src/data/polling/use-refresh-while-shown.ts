import type { Loadable } from '@core/tasks/loadable';
import type { Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { reaction } from 'mobx';
import { PageRefresh } from './page-refresh';
import { poll, type PollOptions } from './poll';

const EVERY_MS = 60_000;

interface Props extends Pick<PollOptions, 'isGated'> {
  load: Pick<Loadable<unknown>, 'retry'> & { wait: () => Run<unknown> };
  every?: number;
}

class Refresher extends ViewState<Props> {
  private readonly pollTask = task(this, function* () {
    const { isGated, every = EVERY_MS } = this.props;

    yield* poll(this, { every, isGated }, () => {
      this.props.load.retry();
      // The load itself shows a failure, and a refusal may be over by the next pass.
      return settled(this.props.load.wait());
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
export function useRefreshWhileShown(load: Props['load'], options: Omit<Props, 'load'> = {}): void {
  useViewState(Refresher, { ...options, load });
}
