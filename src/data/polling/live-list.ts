import type { Owner } from '@core/services/owner';
import { ComputedTask } from '@core/tasks/computed-task';
import type { Flow, Work } from '@core/tasks/run';
import { uniq } from '@lib/lists/uniq';
import { compareShallow } from 'mobx';
import { type Changes, IncrementalLoad } from './incremental-load';

interface Source<Item extends { id: string }> {
  /** Says what is on screen, such as the day. When it changes, the old records disappear at once. */
  subject: () => string;
  /** Loads the records. Spread `changes` into the query's filter. */
  fetch: (changes: Changes) => Flow<readonly Item[]>;
  /**
   * Returns the ids that belong to the list now. Give this if a record can join or leave the list without being edited itself.
   * For example, a shift joins when a trucker accepts its tender.
   */
  fetchIds?: () => Work<readonly string[]>;
  /** Loads everything each time, and never only the changes. Records that the server no longer returns then leave at once. */
  isAlwaysFull?: boolean;
  afterLoad?: (items: readonly Item[]) => void;
}

/**
 * The records of a screen that stays open and refreshes, such as a dispatcher's day. It loads all records at first and every
 * ten minutes, and in between only those that have changed.
 */
export class LiveList<Item extends { id: string }> extends ComputedTask<readonly Item[]> {
  readonly #incremental: IncrementalLoad;

  constructor(owner: Owner, { subject, fetch, fetchIds, isAlwaysFull, afterLoad }: Source<Item>) {
    const incremental = new IncrementalLoad(owner);
    let listedItems: readonly Item[] = [];

    function* fetchAndMerge(changes: Changes): Flow<readonly Item[]> {
      let items = yield* fetch(changes);

      if (changes['updated-at-min']) {
        items = uniq([...listedItems, ...items]);
        const listedIds = fetchIds && new Set(yield* fetchIds());
        if (listedIds) items = items.filter(({ id }) => listedIds.has(id));
        // A record that has joined without being edited was not among the changes.
        if (listedIds && items.length < listedIds.size) items = yield* fetch({});
      }
      return compareShallow(items, listedItems) ? listedItems : items;
    }

    super(owner, subject, function* () {
      listedItems = yield* incremental.load(subject(), fetchAndMerge, { force: isAlwaysFull });
      afterLoad?.(listedItems);

      return listedItems;
    });
    this.#incremental = incremental;
  }

  override get value(): readonly Item[] | undefined {
    // Read `super.value` first, in every case: reading it starts the load.
    const latest = super.value;
    return this.isCurrent ? latest : undefined;
  }

  override get isLoading(): boolean {
    return this.isComputing && !this.isCurrent && !this.hasStandingFailure;
  }

  /** Loads everything again. "Refresh" calls this, and so does an action that adds or removes records without editing them. */
  readonly reloadAll = (): void => {
    this.#incremental.forget();
    this.retry();
  };
}
