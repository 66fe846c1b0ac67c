import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { createAtom, runInAction } from 'mobx';
import { type CapturedErrors, capturedErrors } from './captured-errors';
import { FlowRun } from './flow-run';
import { own } from './owned-runs';
import { detached, isOutliving, unlinked, type Work } from './run';
import { type Reporter, isDestroyed, reporterOf } from './task-owner';

/**
 * Says what happens when a run starts while `maxConcurrency` others are at work:
 * - `restartable` cancels the oldest run.
 * - `drop` cancels the new run.
 * - `enqueue` lets the new run wait for its turn.
 * - `keepLatest` does too, but cancels the run that was waiting before.
 */
export type Policy = 'restartable' | 'drop' | 'enqueue' | 'keepLatest';

interface CaptureOptions {
  /** Keeps this task's errors apart from those of the owner's other tasks. */
  prefix?: string;
  unsetAfterSeconds?: number;
}

export interface TaskOptions {
  /** Without a policy, any number of runs work at the same time. If `maxConcurrency` is set, further runs wait. */
  policy?: Policy;
  maxConcurrency?: number;
  /** If a run fails, it ends without a value, and `serverErrors` shows the failure. */
  captureErrors?: boolean | CaptureOptions;
}

export class TaskRun<out T, out Args extends unknown[] = unknown[]> extends FlowRun<T> {
  constructor(
    readonly args: Args,
    body: () => Work<T>,
    report: Reporter | undefined,
  ) {
    super(body, report);
  }
}

/** An operation that can run many times and be cancelled. Views can observe its state. Create it with `task`. */
export class Task<T = void, Args extends unknown[] = []> {
  /** The newest run that was not dropped. */
  @tracked accessor last: TaskRun<T, Args> | undefined;
  @tracked accessor lastSuccessful: TaskRun<T, Args> | undefined;
  @tracked accessor lastCompleted: TaskRun<T, Args> | undefined;
  @tracked accessor performCount = 0;

  /** The unfinished runs, oldest first. */
  @tracked accessor runs: readonly TaskRun<T, Args>[] = [];

  private isScheduling = false;
  private areErrorsShown = false;

  private readonly serverErrorsAtom = createAtom(
    'task errors',
    () => (this.areErrorsShown = true),
    () => (this.areErrorsShown = false),
  );

  constructor(
    private readonly owner: object,
    private readonly options: TaskOptions,
    private readonly body: (...args: Args) => Work<T>,
    private readonly captured?: CapturedErrors,
  ) {}

  get isRunning(): boolean {
    return this.runs.length > 0;
  }

  get isIdle(): boolean {
    return !this.isRunning;
  }

  /** The value of the last successful run. It stays while a newer run is working. */
  get lastValue(): T | undefined {
    return this.lastSuccessful?.value;
  }

  /** The captured errors, or the error of the last run. While a view reads them, a failure is not flashed as well. */
  get serverErrors(): readonly ErrorObject[] {
    this.serverErrorsAtom.reportObserved();
    if (this.captured) return this.captured.serverErrors;

    return this.last?.isError ? errorObjectsOf(this.last.error) : [];
  }

  /** Starts a run, which the caller waits for. In another run, it is cancelled with that run. */
  readonly perform = (...args: Args): TaskRun<T, Args> =>
    runInAction(() => {
      this.performCount += 1;

      // Make room first. If a run restarts its own task, that cancels it, and the new run must not be its child.
      const isAdmitted = (isOutliving() || !isDestroyed(this.owner)) && this.makeRoom();
      const run = new TaskRun(args, () => this.body(...args), reporterOf(this.owner));

      if (isAdmitted) this.admit(run);
      else run.cancel();

      return run;
    });

  /** Starts a run, which the caller waits for. It goes on if the caller is cancelled. */
  performUnlinked(...args: Args): TaskRun<T, Args> {
    return unlinked(() => this.perform(...args));
  }

  /** Starts a run that nobody waits for. It ends only with the owner, and its failure is reported. Use it as an event handler. */
  readonly start = (...args: Args): void => {
    // oxlint-disable-next-line typescript/no-floating-promises -- the one place where a run is let go on purpose
    detached(() => this.perform(...args));
  };

  cancelAll(): void {
    runInAction(() => this.runs.toReversed().forEach((run) => run.cancel()));
  }

  /** Cancels all runs, and forgets earlier results and errors. */
  reset(): void {
    runInAction(() => {
      this.cancelAll();
      this.captured?.set([]);
      this.last = undefined;
      this.lastSuccessful = undefined;
      this.lastCompleted = undefined;
      this.performCount = 0;
    });
  }

  private get limit(): number {
    return this.options.maxConcurrency ?? (this.options.policy ? 1 : Infinity);
  }

  private makeRoom(): boolean {
    if (this.runs.length < this.limit) return true;

    const { policy } = this.options;

    if (policy === 'restartable') this.runs[0]?.cancel();
    if (policy === 'keepLatest') this.runs[this.limit]?.cancel();

    return policy !== 'drop';
  }

  private admit(run: TaskRun<T, Args>): void {
    own(this.owner, run);

    this.last = run;
    this.runs = [...this.runs, run];

    run.onFinish(() => {
      this.runs = this.runs.filter((other) => other !== run);
      if (run.isSuccessful) this.lastSuccessful = run;
      if (!run.isCancelled) this.lastCompleted = run;
      if (run === this.last && run.error instanceof ServerError && this.areErrorsShown) run.markAsHandled();

      this.beginQueued();
    });

    if (this.runs.length <= this.limit) run.begin();
  }

  private beginQueued(): void {
    // If a run ends at once, it calls this again. The loop below already starts the next run.
    if (this.isScheduling) return;
    this.isScheduling = true;

    for (let run = this.nextInTurn(); run; run = this.nextInTurn()) run.begin();

    this.isScheduling = false;
  }

  private nextInTurn(): TaskRun<T, Args> | undefined {
    const canBegin = (run: TaskRun<T, Args>) => run.outlivesOwner || !isDestroyed(this.owner);

    return this.runs.find((run, place) => place < this.limit && run.state === 'queued' && canBegin(run));
  }
}

type Body<O, T, Args extends unknown[]> = (this: O, ...args: Args) => Work<T>;

/** A task that captures its errors may end without a value. */
export type ValueUnder<Options, T> = Options extends { captureErrors: true | CaptureOptions }
  ? T | undefined
  : T;

/** Rejects unknown options. Otherwise TypeScript would accept a misspelt option. */
export type Exactly<Options> = Options & Record<Exclude<keyof Options, keyof TaskOptions>, never>;

/** Declares a task. The body's `this` is the owner, and its runs end when the owner is destroyed. */
export function task<O extends object, T, Args extends unknown[]>(
  owner: O,
  body: Body<O, T, Args>,
): Task<T, Args>;
export function task<O extends object, T, Args extends unknown[], const Options extends TaskOptions>(
  owner: O,
  options: Exactly<Options>,
  body: Body<O, T, Args>,
): Task<ValueUnder<Options, T>, Args>;
export function task<O extends object, T, Args extends unknown[]>(
  owner: O,
  ...rest: [Body<O, T, Args>] | [TaskOptions, Body<O, T, Args>]
): Task<T | undefined, Args> {
  const [options, body] = rest.length === 1 ? [{}, rest[0]] : rest;
  const { captureErrors }: TaskOptions = options;
  const bound = (...args: Args) => body.apply(owner, args);

  if (!captureErrors) return new Task(owner, options, bound);

  const { prefix, unsetAfterSeconds }: CaptureOptions = captureErrors === true ? {} : captureErrors;
  const captured = capturedErrors(owner, prefix);
  return new Task(
    owner,
    options,
    (...args) => captured.from(() => bound(...args), unsetAfterSeconds),
    captured,
  );
}
