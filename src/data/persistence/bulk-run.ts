import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all, settled } from '@core/tasks/waits';
import { errorSentence } from '@lib/labels/error-sentence';
import { groupToMap } from '@lib/lists/group-by';
import { observable } from 'mobx';

/** The number of refused items that an error names. */
const MOST_NAMES = 10;

/** Changes many items. If the server refuses some of them, the errors are kept, so that the user can read them and try again. */
export class BulkRun<Item> {
  /** Maps each item to the errors of its last try. */
  readonly refusals = observable.map<Item, readonly ErrorObject[]>([], { deep: false });

  constructor(private readonly owner: object) {}

  /** Returns the items that were changed. They stay changed if others fail. */
  *change(
    items: readonly Item[],
    change: (item: Item) => Work<unknown>,
    { isOneByOne = false } = {},
  ): Flow<Item[]> {
    const { owner, refusals } = this;
    const changed = new Set<Item>();

    function* attempt(item: Item): Flow {
      refusals.delete(item);
      const outcome = yield* settled(
        spawn(owner, function* () {
          yield* change(item);
        }),
      );

      if (outcome.state === 'succeeded') changed.add(item);
      else if (outcome.state === 'failed') refusals.set(item, errorObjectsOf(outcome.error));
    }

    if (isOneByOne) for (const item of items) yield* attempt(item);
    else yield* all(items.map((item) => spawn(owner, () => attempt(item))));

    return items.filter((item) => changed.has(item));
  }

  /**
   * Call this in a form's `submit`. Throws an error for each reason, with the names of the items that were refused for it. A single
   * item needs no name.
   */
  throwRefusals(nameOf?: (item: Item) => string): void {
    const refused = [...this.refusals].flatMap(([item, reasons]) =>
      reasons.map((error) => ({ item, error })),
    );
    const errors = [...groupToMap(refused, ({ error }) => error.detail).values()].map((alike) => {
      const [{ error }] = alike;
      if (!nameOf) return error;

      const names = alike.slice(0, MOST_NAMES).map(({ item }) => nameOf(item));
      const rest = alike.length > MOST_NAMES ? ` and ${alike.length - MOST_NAMES} more` : '';
      return { ...error, detail: `${names.join(', ')}${rest}: ${errorSentence(error.detail)}` };
    });

    if (errors.length > 0) throw new ServerError(errors);
  }
}
