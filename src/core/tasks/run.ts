import { tracked } from '@core/reactive/tracked';
import { runInAction, untracked } from 'mobx';
import { Cancellation } from './cancellation';
import { raiseUnhandled } from './failure-reporter';
import type { Reporter } from './task-owner';

/** The return type of a task's body, and of any generator that a body calls with `yield*`. */
export type Flow<T = void> = Generator<Run<unknown>, T, unknown>;

/** The body of a task returns a generator, or the run that it starts. */
export type Work<T> = Flow<T> | Run<T>;

export type RunState = 'queued' | 'running' | 'succeeded' | 'failed' | 'cancelled';

export type Outcome<T> =
  | { readonly state: 'succeeded'; readonly value: T }
  | { readonly state: 'failed'; readonly error: unknown }
  | { readonly state: 'cancelled' };

/** The run that is executing now, with its options. Each run sets this before it resumes its body. */
let enclosing: {
  run?: Run<unknown>;
  report?: Reporter;
  outlivesOwners?: boolean;
  isPollPass?: boolean;
  form?: object;
} = {};

function within<T>(context: typeof enclosing, work: () => T): T {
  const outer = enclosing;
  enclosing = context;

  try {
    return work();
  } finally {
    enclosing = outer;
  }
}

/** Runs started inside `work` are not cancelled with the task that calls this. */
export function unlinked<T>(work: () => T): T {
  return within({ ...enclosing, run: undefined }, work);
}

/** Runs started inside `work` belong to no other run. They end only with their owner. */
export function detached<T>(work: () => T): T {
  return within({ ...enclosing, run: undefined, outlivesOwners: undefined }, work);
}

/** Runs started inside `work`, and all runs that they wait for, go on after their caller and their owners have ended. */
export function outliving<T>(work: () => T): T {
  return within({ ...enclosing, run: undefined, outlivesOwners: true }, work);
}

/** Runs started inside `work` belong to a poll: the user has not asked for them. */
export function asPollPass<T>(work: () => T): T {
  return within({ ...enclosing, isPollPass: true }, work);
}

export function isPolling(): boolean {
  return enclosing.isPollPass === true;
}

/** Saves inside `work` belong to `form`, so the store knows which values the form's user has seen. */
export function enteredIn<T>(form: object | undefined, work: () => T): T {
  return within({ ...enclosing, form }, work);
}

/** Returns the form to which the save belongs, if any. */
export function formBehind(): object | undefined {
  return enclosing.form;
}

/** Whether a run that starts here goes on after its owner was destroyed. It may even start then. */
export function isOutliving(): boolean {
  return enclosing.outlivesOwners === true;
}

/** Whether a run is executing. False in an event handler. */
export function isInRun(): boolean {
  return enclosing.run !== undefined;
}

/** Work that can be cancelled. A task waits for it with `yield*`, and a test with `await`. A view can watch its state. */
export abstract class Run<out T> implements PromiseLike<T> {
  @tracked private accessor outcome: Outcome<T> | undefined;
  @tracked protected accessor hasBegun = false;

  readonly outlivesOwner = isOutliving();

  /** Whether this run belongs to a poll: see `asPollPass`. */
  readonly isPollPass = isPolling();

  private readonly form = enclosing.form;

  private readonly listeners = new Set<() => void>();
  private readonly children = new Set<Run<unknown>>();
  private parent: Run<unknown> | undefined;
  private isHandled = false;

  constructor(private readonly report: Reporter | undefined = enclosing.report) {
    if (enclosing.run && !enclosing.run.isFinished) {
      this.parent = enclosing.run;
      this.parent.children.add(this);
    }
  }

  get state(): RunState {
    return this.outcome?.state ?? (this.hasBegun ? 'running' : 'queued');
  }

  /** Also true while the run waits for its turn. */
  get isRunning(): boolean {
    return !this.isFinished;
  }

  get isFinished(): boolean {
    return this.outcome !== undefined;
  }

  get isSuccessful(): boolean {
    return this.state === 'succeeded';
  }

  get isError(): boolean {
    return this.state === 'failed';
  }

  get isCancelled(): boolean {
    return this.state === 'cancelled';
  }

  get value(): T | undefined {
    return this.outcome?.state === 'succeeded' ? this.outcome.value : undefined;
  }

  get error(): unknown {
    return this.outcome?.state === 'failed' ? this.outcome.error : undefined;
  }

  cancel(): void {
    this.finish({ state: 'cancelled' });
  }

  isSiblingOf(other: Run<unknown>): boolean {
    return this.parent !== undefined && this.parent === other.parent;
  }

  /** Calls `listener` when the run is over. A failure is still reported, unless somebody waits for the run. */
  onFinish(listener: (outcome: Outcome<T>) => void): () => void {
    const notify = () => {
      const outcome = untracked(() => this.outcome);
      if (outcome) listener(outcome);
      return outcome !== undefined;
    };

    if (!notify()) this.listeners.add(notify);

    return () => this.listeners.delete(notify);
  }

  /** Like `onFinish`, but the failure is no longer reported: the waiter handles it. */
  wait(waiter: (outcome: Outcome<T>) => void): () => void {
    return this.onFinish((outcome) => {
      this.markAsHandled();
      waiter(outcome);
    });
  }

  markAsHandled(): void {
    this.isHandled = true;
    this.parent?.children.delete(this);
  }

  // oxlint-disable-next-line unicorn/no-thenable -- being awaitable is the point, and is what lets lint find a forgotten `yield*`
  then<Fulfilled = T, Rejected = never>(
    onFulfilled?: ((value: T) => Fulfilled | PromiseLike<Fulfilled>) | null,
    onRejected?: ((reason: unknown) => Rejected | PromiseLike<Rejected>) | null,
  ): Promise<Fulfilled | Rejected> {
    return new Promise<T>((resolve, reject) => {
      this.wait((outcome) => {
        if (outcome.state === 'succeeded') resolve(outcome.value);
        else reject(outcome.state === 'failed' ? outcome.error : new Cancellation());
      });
    }).then(onFulfilled, onRejected);
  }

  *[Symbol.iterator](): Flow<T> {
    // `yield` returns the value of this run.
    return (yield this) as T;
  }

  /** Frees what the work still uses: a timer, a request or a suspended generator. */
  protected abstract release(): void;

  protected enclose<Result>(work: () => Result): Result {
    const { report, outlivesOwner: outlivesOwners, isPollPass, form } = this;

    return within({ run: this, report, outlivesOwners, isPollPass, form }, work);
  }

  protected reportFailure(failure: unknown): void {
    (this.report ?? raiseUnhandled)(failure);
  }

  protected finish(outcome: Outcome<T>): void {
    runInAction(() =>
      within({}, () => {
        if (this.outcome) return;
        this.outcome = outcome;

        this.releaseChildren(outcome.state === 'succeeded');
        this.release();

        for (const listener of this.listeners) listener();
        this.listeners.clear();

        // The parent may still wait for a failed child, so it keeps the child until it ends.
        if (outcome.state !== 'failed') this.parent?.children.delete(this);
        else if (!this.parent) this.reportUnlessHandled();
      }),
    );
  }

  private releaseChildren(hasSucceeded: boolean): void {
    // Cancel the newest first. Otherwise, a queued sibling would start when the one before it ends.
    for (const child of [...this.children].toReversed()) {
      child.parent = undefined;

      if (!hasSucceeded) child.cancel();
      else if (child.isError) child.reportUnlessHandled();
    }

    this.children.clear();
  }

  private reportUnlessHandled(): void {
    if (this.isHandled) return;

    // `await` subscribes one microtask later, or two if an async function returns the run.
    queueMicrotask(() =>
      queueMicrotask(() => {
        if (!this.isHandled) this.reportFailure(this.error);
      }),
    );
  }
}
