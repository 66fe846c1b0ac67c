import type { Owner } from '@core/services/owner';
import { ComputedTask } from '@core/tasks/computed-task';
import type { Flow, Work } from '@core/tasks/run';
import { uniq } from '@lib/lists/uniq';
import { compareShallow } from 'mobx';
import { type Changes, IncrementalLoad } from './incremental-load';

interface Source<Item extends { id: string }> {
  /** Names what is shown, such as the day. Nothing that was loaded for one subject shows under another. */
  subject: () => string;
  /** Spread `changes` into the query's filter. */
  fetch: (changes: Changes) => Flow<readonly Item[]>;
  /** Which records the server lists now. One that was cancelled or moved, or whose tender was accepted, has not changed itself. */
  fetchIds?: () => Work<readonly string[]>;
  /** Loads everything each time, so that a record which the server no longer returns leaves the list. */
  isAlwaysFull?: boolean;
  afterLoad?: (items: readonly Item[]) => void;
}

/** The records of a live screen: all of them at first and every ten minutes, and in between those that have changed. */
export class LiveList<Item extends { id: string }> extends ComputedTask<readonly Item[]> {
  readonly #incremental: IncrementalLoad;

  constructor(owner: Owner, { subject, fetch, fetchIds, isAlwaysFull, afterLoad }: Source<Item>) {
    const incremental = new IncrementalLoad(owner);
    let held: readonly Item[] = [];

    function* fetchAndMerge(changes: Changes): Flow<readonly Item[]> {
      let items = yield* fetch(changes);

      if (changes['updated-at-min']) {
        items = uniq([...held, ...items]);
        const listedIds = fetchIds && new Set(yield* fetchIds());
        if (listedIds) items = items.filter(({ id }) => listedIds.has(id));
        if (listedIds && items.length < listedIds.size) items = yield* fetch({});
      }
      return compareShallow(items, held) ? held : items;
    }

    super(owner, subject, function* () {
      held = yield* incremental.load(subject(), fetchAndMerge, { force: isAlwaysFull });
      afterLoad?.(held);

      return held;
    });
    this.#incremental = incremental;
  }

  override get value(): readonly Item[] | undefined {
    // In any case it is read, which starts the load.
    const latest = super.value;
    return this.isCurrent ? latest : undefined;
  }

  override get isLoading(): boolean {
    return this.isComputing && !this.isCurrent && !this.hasStandingFailure;
  }

  /** For "Refresh", and for records that join or leave the list without having changed themselves. */
  readonly reloadAll = (): void => {
    this.#incremental.forget();
    this.retry();
  };
}
