import type { Owner } from '@core/services/owner';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { arraysEqual } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { type Changes, IncrementalLoad } from './incremental-load';

interface Source<Item> {
  /** Names what is shown, such as the day. Nothing that was loaded for one subject shows under another. */
  subject: () => string;
  /** Spread `changes` into the query's filter. */
  fetch: (changes: Changes) => Flow<readonly Item[]>;
  /** Loads everything each time, so that a record which the server no longer returns leaves the list. */
  isAlwaysFull?: boolean;
  afterLoad?: (items: readonly Item[]) => void;
}

/** The records of a live screen: all of them at first and every ten minutes, and in between those that have changed. */
export class LiveList<Item> implements Loadable<readonly Item[]> {
  readonly #load: ComputedTask<readonly Item[]>;
  readonly #incremental: IncrementalLoad;

  constructor(owner: Owner, { subject, fetch, isAlwaysFull, afterLoad }: Source<Item>) {
    const incremental = (this.#incremental = new IncrementalLoad(owner));
    let held: readonly Item[] = [];

    function* fetchAndMerge(changes: Changes): Flow<readonly Item[]> {
      const loaded = yield* fetch(changes);
      const items = changes['updated-at-min'] ? uniq([...held, ...loaded]) : loaded;

      return arraysEqual(items, held) ? held : items;
    }

    this.#load = computedTask(owner, subject, function* (current) {
      held = yield* incremental.load(current, fetchAndMerge, { force: isAlwaysFull });
      afterLoad?.(held);

      return held;
    });
  }

  get value(): readonly Item[] | undefined {
    return this.#load.current.value;
  }

  get isLoading(): boolean {
    return this.#load.current.isLoading;
  }

  get errors() {
    return this.#load.errors;
  }

  readonly retry = (): void => this.#load.retry();

  /** For "Refresh", and for records that join or leave the list without having changed themselves. */
  readonly reloadAll = (): void => {
    this.#incremental.forget();
    this.retry();
  };

  readonly wait = () => this.#load.wait();
}
