import { runInAction } from 'mobx';
import { type Outcome, Run } from './run';
import type { Reporter } from './task-owner';

type Begin<T> = (finish: (outcome: Outcome<T>) => void) => (() => void) | void;

/**
 * A run for work that reports its result with a callback. `begin` returns a function that cleans up. It
 * is called however the run ends.
 */
export class CallbackRun<out T> extends Run<T> {
  private cleanUp: (() => void) | void = undefined;

  constructor(begin: Begin<T>, report?: Reporter) {
    super(report);

    runInAction(() => {
      this.hasBegun = true;

      try {
        this.cleanUp = begin((outcome) => this.finish(outcome));
      } catch (error) {
        this.finish({ state: 'failed', error });
      }

      if (this.isFinished) this.release();
    });
  }

  protected release(): void {
    this.cleanUp?.();
    this.cleanUp = undefined;
  }
}
