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

export interface RecheckRules<Item extends Identified> {
  /** What one of them is called: "shift". */
  noun: string;
  /** Reads them as the server has them now. */
  load: (ids: readonly string[]) => Work<readonly Item[]>;
  /** The same for one that no longer comes: "deleted", unless the load leaves out others too. */
  whenMissing?: string;
  /** What one has become, if the change no longer suits it: "cancelled", for "is now cancelled". */
  whyNot: (item: Item) => Maybe<string> | false;
}

/** `recheck` for work that takes its time: read each record just before its turn, and `tell` at the end. */
export class Recheck<Item extends Identified> {
  private readonly reasons: string[] = [];
  private askedCount = 0;

  constructor(
    private readonly owner: Pick<Owner, 'use'>,
    private readonly rules: RecheckRules<Item>,
  ) {}

  get leftOutCount(): number {
    return this.reasons.length;
  }

  *read(shown: readonly Identified[]): Flow<Item[]> {
    if (shown.length === 0) return [];

    const items = new Map((yield* this.load(shown.map(({ id }) => id))).map((item) => [item.id, item]));
    this.askedCount += shown.length;

    return shown.flatMap(({ id }) => {
      const item = items.get(id);
      const reason = item ? this.rules.whyNot(item) : (this.rules.whenMissing ?? 'deleted');
      if (reason) this.reasons.push(reason);

      return item && !reason ? [item] : [];
    });
  }

  tell(): void {
    const { reasons, askedCount } = this;
    const { noun } = this.rules;
    if (reasons.length === 0) return;

    const kinds = [...groupToMap(reasons, (reason) => reason).values()];
    const why = kinds.map(({ 0: reason, length }) =>
      kinds.length > 1 ? `${length} now ${reason}` : `now ${reason}`,
    );

    this.owner
      .use(FlashMessages)
      .warning(
        askedCount === 1
          ? `The ${noun} is ${why.join()}. Nothing was changed.`
          : `${reasons.length} of ${countOf(askedCount, noun)} left out: ${why.join(', ')}.`,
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

/** A `whyNot` for changes that go by the status which the user saw: a colleague may have given some another. */
export function hasNewStatus(shown: readonly (Identified & { status: Maybe<string> })[]) {
  const statuses = new Map(shown.map(({ id, status }) => [id, status]));

  return ({ id, status }: Identified & { status: Maybe<string> }): Maybe<string> | false =>
    status !== statuses.get(id) && status;
}

/**
 * For a change of records that were picked from a page, which may be old: reads them again just before, and returns those that it
 * still suits. The user is told how many were left out, and why.
 */
export function* recheck<Item extends Identified>(
  owner: Pick<Owner, 'use'>,
  shown: readonly Identified[],
  rules: RecheckRules<Item>,
): Flow<Item[]> {
  const check = new Recheck(owner, rules);
  const suited = yield* check.read(shown);
  check.tell();

  return suited;
}
