import { refusal } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';

interface Identified {
  readonly id: string;
}

/**
 * Protects a new record that a colleague may be creating at the same time, such as this week's value of an index. Run it in the
 * form's submit. If there is a record that the user has not seen, the first try fails and tells them. The next try succeeds. It
 * does not take the user's own record for a colleague's if only the response to its save was lost.
 */
export class RivalCheck {
  readonly #shownIds: ReadonlySet<string>;
  #isDone = false;
  #hasTried = false;

  /** `shown` are the records that the user could see when the form opened. */
  constructor(shown: readonly Identified[] = []) {
    this.#shownIds = new Set(shown.map(({ id }) => id));
  }

  *run<Rival extends Identified>(
    load: () => Work<readonly Rival[]>,
    describe: (rivals: readonly Rival[]) => string,
  ): Flow {
    if (this.#isDone) return;

    // A user who may not see the list can still save. An outage stops only the first try. Otherwise, a list that never loads
    // would stop every save.
    const look = this.#hasTried ? orIfFailed : orIfRefused;
    this.#hasTried = true;
    const rivals = yield* look(load(), undefined);
    if (!rivals) return;

    const unseen = rivals.filter(({ id }) => !this.#shownIds.has(id));
    this.#isDone = true;
    if (unseen.length > 0) throw refusal(describe(unseen));
  }
}
