import { ServerError } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';

interface Identified {
  readonly id: string;
}

/**
 * For a new record that a colleague may be making too, such as this week's value of an index. Run it in the form's submit:
 * the first try fails if there are rivals that the user has not seen. The next one goes through, as the user knows of them by
 * then; and a create whose response was lost must not pass for a colleague's.
 */
export class RivalCheck {
  readonly #shownIds: ReadonlySet<string>;
  #isDone = false;
  #hasTried = false;

  /** `shown` is what the user could see when the form opened. */
  constructor(shown: readonly Identified[] = []) {
    this.#shownIds = new Set(shown.map(({ id }) => id));
  }

  *run<Rival extends Identified>(
    load: () => Work<readonly Rival[]>,
    describe: (rivals: readonly Rival[]) => string,
  ): Flow {
    if (this.#isDone) return;

    // A user who may not see the list can still save. An outage stops only the first try, because a list that never loads must
    // not stop every save.
    const look = this.#hasTried ? orIfFailed : orIfRefused;
    this.#hasTried = true;
    const rivals = yield* look(load(), undefined);
    if (!rivals) return;

    const unseen = rivals.filter(({ id }) => !this.#shownIds.has(id));
    this.#isDone = true;
    if (unseen.length > 0) throw new ServerError([{ status: '409', detail: describe(unseen) }]);
  }
}
