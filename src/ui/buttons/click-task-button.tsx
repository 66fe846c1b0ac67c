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
  /** The button is busy until the run or promise that this returns has ended. */
  onClick: () => unknown;
  /** Counts down before it acts, and a second click in that time calls it off. */
  isCancellable?: boolean;
  waitFor?: number;
  onCancel?: () => void;
  /** Takes a failure, which otherwise is reported and shown as a notice. */
  onError?: (errors: readonly ErrorObject[]) => void;
}

class ClickTask extends ViewState<ClickOptions> {
  @tracked accessor waitSecondsRemaining: number | null = null;

  click = (): void => {
    if (this.waitSecondsRemaining === null) return this.clickTask.start();

    this.clickTask.cancelAll();
    this.props.onCancel?.();
  };

  clickTask = task(this, { policy: 'drop' }, function* () {
    if (this.props.isCancellable) yield* this.countDown();

    try {
      // The work ends with its own owner, not with this button, which its result may remove.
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

        // Timers run late in a hidden tab; the clock does not.
        remaining -= Math.max(untilNextSecond, clock.now().getTime() - before);
      }
    } finally {
      this.waitSecondsRemaining = null;
    }
  }
}

/** A button that waits for the work that it starts: it shows that it is busy, acts once, and can be called off. */
export const ClickTaskButton = observer(function ClickTaskButton({
  onClick,
  isCancellable,
  waitFor,
  onCancel,
  onError,
  ...props
}: ClickOptions & Omit<BtnProps, 'onClick'>) {
  const state = useViewState(ClickTask, { onClick, isCancellable, waitFor, onCancel, onError });

  if (state.waitSecondsRemaining === null) {
    return <Btn {...props} isPending={props.isPending || state.clickTask.isRunning} onClick={state.click} />;
  }

  return (
    <Btn {...props} variant="soft" tone="orange" icon="undo" aria-label={undefined} onClick={state.click}>
      {`Cancel (${state.waitSecondsRemaining})`}
    </Btn>
  );
});
