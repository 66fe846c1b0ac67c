import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { type Flow, Run, unlinked } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, sleep } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { Clock } from '@platform/clock/clock';
import { observer } from 'mobx-react-lite';
import { Btn, type BtnProps } from './btn';

interface ClickOptions {
  /** The button is busy until the returned run or promise has ended. */
  onClick: () => unknown;
  /** The button counts down before it acts. A second click in that time cancels it. */
  isCancellable?: boolean;
  waitFor?: number;
  onCancel?: () => void;
  /** The button presses itself when it appears. */
  clickOnInit?: boolean;
  /** Handles a failure. By default, it is reported and shown as a notice. */
  onError?: (errors: readonly ErrorObject[]) => void;
}

class ClickTask extends ViewState<ClickOptions> {
  @tracked accessor waitSecondsRemaining: number | null = null;

  override setUp(): void {
    if (this.props.clickOnInit) this.clickTask.start();
  }

  click = (): void => {
    if (this.waitSecondsRemaining === null) return this.clickTask.start();

    this.clickTask.cancelAll();
    this.props.onCancel?.();
  };

  clickTask = task(this, { policy: 'drop' }, function* () {
    if (this.props.isCancellable) yield* this.countDown();

    try {
      // The work goes on if this button disappears, because the work's own result may remove it.
      const work = unlinked(() => this.props.onClick());

      if (work instanceof Run) yield* work;
      else if (work instanceof Promise) yield* fromPromise(() => work);
    } catch (failure) {
      if (!this.props.onError) throw failure;

      this.props.onError(errorObjectsOf(failure));
    }
  });

  private *countDown(): Flow {
    const clock = this.use(Clock);

    try {
      for (let remaining = this.props.waitFor ?? 2000; remaining > 0;) {
        const before = clock.now().getTime();
        const untilNextSecond = remaining % 1000 || 1000;

        this.waitSecondsRemaining = Math.ceil(remaining / 1000);
        yield* sleep(untilNextSecond);

        // Timers run late in a hidden tab, so use the clock.
        remaining -= Math.max(untilNextSecond, clock.now().getTime() - before);
      }
    } finally {
      this.waitSecondsRemaining = null;
    }
  }
}

/** A button for work that takes a moment. It is busy meanwhile, runs the work only once, and can be cancelled. */
export const ClickTaskButton = observer(function ClickTaskButton({
  onClick,
  isCancellable,
  waitFor,
  onCancel,
  clickOnInit,
  onError,
  ...props
}: ClickOptions & Omit<BtnProps, 'onClick'>) {
  const state = useViewState(ClickTask, { onClick, isCancellable, waitFor, onCancel, clickOnInit, onError });

  if (state.waitSecondsRemaining === null) {
    return <Btn {...props} isPending={props.isPending || state.clickTask.isRunning} onClick={state.click} />;
  }

  return (
    <Btn {...props} variant="soft" tone="orange" icon="undo" aria-label={undefined} onClick={state.click}>
      {`Cancel (${state.waitSecondsRemaining})`}
    </Btn>
  );
});
