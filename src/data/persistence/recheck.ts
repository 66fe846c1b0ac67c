import { isGone } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow, Work } from '@core/tasks/run';
import { groupToMap } from '@lib/lists/group-by';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';

interface Identified {
  readonly id: string;
}

/** A record as an old page may show it. It can be read but not changed. `recheck` returns the record to change. */
export type Seen<Item> = Omit<Item, 'id' | 'save' | 'destroyRecord'>;

/** What the user saw of each record when they chose to change it, by the record's id. */
export type Shown<State> = ReadonlyMap<string, State>;

/** Call this when the user clicks, before you ask them to confirm. A poll may change the records while the question is open. */
export function asShown<Item, State = null>(
  items: readonly Item[],
  stateOf: (item: Item) => State = () => null as State,
): Shown<State> {
  return new Map(items.map((item) => [(item as Item & Identified).id, stateOf(item)]));
}

interface Rules<Item extends Identified, State> {
  /** The records' name in the message, such as "shift". */
  noun: string;
  load: (ids: readonly string[]) => Work<readonly Item[]>;
  /** Replaces the word "deleted" in the message for records that `load` no longer returns. */
  whenMissing?: string;
  /** Why this record cannot be changed any more, such as "cancelled". The message then says that it is now cancelled. */
  whyNot: (item: Item, shown: State) => Maybe<string> | false;
}

/** Like `recheck`, for long work: call `read` for each record just before you change it, and `tell` at the end. */
export class Recheck<Item extends Identified, State> {
  private readonly reasons: string[] = [];

  constructor(
    private readonly owner: Pick<Owner, 'use'>,
    private readonly shown: Shown<State>,
    private readonly rules: Rules<Item, State>,
  ) {}

  *read(ids: readonly string[]): Flow<Item[]> {
    if (ids.length === 0) return [];
    const items = new Map((yield* this.load(ids)).map((item) => [item.id, item]));

    return ids.flatMap((id) => {
      const item = items.get(id);
      const reason = item
        ? this.rules.whyNot(item, this.shown.get(id) as State)
        : (this.rules.whenMissing ?? 'deleted');
      if (reason) this.reasons.push(reason);

      return item && !reason ? [item] : [];
    });
  }

  tell(): void {
    const { reasons, shown } = this;
    const { noun } = this.rules;
    if (reasons.length === 0) return;

    const kinds = [...groupToMap(reasons, (reason) => reason).values()];
    const why = kinds.map(({ 0: reason, length }) =>
      kinds.length > 1 ? `${length} now ${reason}` : `now ${reason}`,
    );

    this.owner
      .use(FlashMessages)
      .warning(
        shown.size === 1
          ? `The ${noun} is ${why.join()}. Nothing was changed.`
          : `${reasons.length} of ${countOf(shown.size, noun)} left out: ${why.join(', ')}.`,
      );
  }

  private *load(ids: readonly string[]): Flow<readonly Item[]> {
    try {
      return yield* this.rules.load(ids);
    } catch (failure) {
      if (ids.length === 1 && isGone(failure)) return [];
      throw failure;
    }
  }
}

/**
 * Reads records again just before they are changed, and returns those that can still be changed. Tells the user about the others.
 */
export function* recheck<Item extends Identified, State>(
  owner: Pick<Owner, 'use'>,
  shown: Shown<State>,
  rules: Rules<Item, State>,
): Flow<Item[]> {
  const check = new Recheck(owner, shown, rules);
  const suited = yield* check.read([...shown.keys()]);
  check.tell();

  return suited;
}
