import { runInAction } from 'mobx';
import { type Flow, type Outcome, Run, type Work } from './run';
import type { Reporter } from './task-owner';

/** A run whose work is a generator. After each wait, the run resumes it. */
export class FlowRun<out T> extends Run<T> {
  private flow: Flow<T> | undefined;
  private stopWaiting: (() => void) | undefined;
  private isStepping = false;

  constructor(
    private readonly body: () => Work<T>,
    report?: Reporter,
  ) {
    super(report);
  }

  /** Called by the task when it is this run's turn. */
  begin(): void {
    runInAction(() => {
      if (this.state !== 'queued') return;

      this.hasBegun = true;
      this.advance({ state: 'succeeded', value: undefined });
    });
  }

  protected release(): void {
    this.stopWaiting?.();

    // If the body has cancelled its own run, it is still executing. Then `step` ends it at its next `yield`.
    if (!this.isStepping) this.unwind();
  }

  /** Uses a loop. With recursion, a long row of finished runs would overflow the stack. */
  private advance(first: Outcome<unknown>): void {
    let pending: Outcome<unknown> | undefined = first;

    while (pending) {
      const awaited = this.step(pending);
      pending = undefined;

      if (!awaited) return;

      if (awaited.isFinished) awaited.wait((outcome) => (pending = outcome));
      else this.stopWaiting = awaited.wait((outcome) => this.advance(outcome));
    }
  }

  /** Resumes the body, and returns the run that it waits for next. Returns undefined when the body has ended. */
  private step(outcome: Outcome<unknown>): Run<unknown> | undefined {
    if (outcome.state === 'cancelled') this.cancel();
    if (outcome.state === 'cancelled' || this.isFinished) return undefined;

    let result: IteratorResult<Run<unknown>, T>;
    this.isStepping = true;

    try {
      result = this.enclose(() => {
        this.flow ??= this.body()[Symbol.iterator]();
        return outcome.state === 'failed' ? this.flow.throw(outcome.error) : this.flow.next(outcome.value);
      });
    } catch (error) {
      this.isStepping = false;
      this.finish({ state: 'failed', error });
      return undefined;
    }

    this.isStepping = false;

    if (result.done) this.finish({ state: 'succeeded', value: result.value });
    else if (this.isFinished) this.unwind();
    else return result.value;

    return undefined;
  }

  /** Runs the body's `finally` blocks. They cannot wait: a block ends at its first `yield`. */
  private unwind(): void {
    const flow: Flow<unknown> | undefined = this.flow;
    this.flow = undefined;

    if (!flow) return;

    try {
      let isDone = false;
      while (!isDone) isDone = this.enclose(() => flow.return(undefined)).done === true;
    } catch (error) {
      this.reportFailure(error);
    }
  }
}
