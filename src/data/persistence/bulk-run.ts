import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all, settled } from '@core/tasks/waits';
import { errorSentence } from '@lib/labels/error-sentence';
import { observable } from 'mobx';

/** Changes many things. Those that are refused are kept with the reasons, to be shown and tried again. */
export class BulkRun<Item> {
  /** The errors of each item's last try. */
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

  /** For a form's `submit`: fails with all errors, each with its item's name. */
  throwRefusals(nameOf: (item: Item) => string): void {
    const errors = [...this.refusals].flatMap(([item, reasons]) =>
      reasons.map((error) => ({ ...error, detail: `${nameOf(item)}: ${errorSentence(error.detail)}` })),
    );

    if (errors.length > 0) throw new ServerError(errors);
  }
}
