import type { Owner } from '@core/services/owner';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { type Changes, IncrementalLoad } from '@data/polling/incremental-load';
import { arraysEqual } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';

interface Source<Shift> {
  /** Names what is shown, such as the day. Nothing that was loaded for one subject shows under another. */
  subject: () => string;
  fetch: (changes: Changes) => Flow<readonly Shift[]>;
  /** Loads everything each time, so that a shift which the server no longer returns leaves the board. */
  isAlwaysFull?: boolean;
  afterLoad?: (shifts: readonly Shift[]) => void;
}

/** A board's shifts: all of them at first, and from then on those that have changed. */
export class DayShifts<Shift> implements Loadable<readonly Shift[]> {
  readonly #load: ComputedTask<{ subject: string; shifts: readonly Shift[] }>;
  readonly #subject: () => string;
  #generation = 0;

  constructor(owner: Owner, { subject, fetch, isAlwaysFull, afterLoad }: Source<Shift>) {
    const incremental = new IncrementalLoad(owner);
    const generation = () => this.#generation;
    let held: readonly Shift[] = [];

    function* fetchAndMerge(changes: Changes): Flow<readonly Shift[]> {
      const loaded = yield* fetch(changes);
      const shifts = changes['updated-at-min'] ? uniq([...held, ...loaded]) : loaded;

      return arraysEqual(shifts, held) ? held : shifts;
    }

    this.#subject = subject;
    this.#load = computedTask(owner, subject, function* (current) {
      held = yield* incremental.load(`${current}/${generation()}`, fetchAndMerge, { force: isAlwaysFull });
      afterLoad?.(held);

      return { subject: current, shifts: held };
    });
  }

  get value(): readonly Shift[] | undefined {
    const loaded = this.#load.value;
    return loaded?.subject === this.#subject() ? loaded.shifts : undefined;
  }

  get isLoading(): boolean {
    return !this.value && this.#load.isComputing;
  }

  get errors() {
    return this.#load.errors;
  }

  readonly retry = (): void => this.#load.retry();

  /** For shifts that join the board without having changed themselves, as those of a tender that was just accepted. */
  readonly reloadAll = (): void => {
    this.#generation++;
    this.retry();
  };

  readonly wait = () => this.#load.wait();
}
