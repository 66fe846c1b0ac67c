import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { Clock } from '@platform/clock/clock';

/** Spread it into a query's filter. It is empty when everything must be loaded. */
export interface Changes {
  'updated-at-min'?: string;
}

/**
 * Lets a live screen load everything once, and from then on only what has changed.
 *
 *     yield* this.incremental.load(planId, (changes) => queryAll.perform('incident', { filter: { ...changes } }));
 */
export class IncrementalLoad {
  #known: { subject: string; since?: Date } | undefined;

  constructor(private readonly owner: Pick<Owner, 'app'>) {}

  /** `subject` names what is shown, such as an id or a day. Another subject than the last one is loaded in full. */
  *load<T>(
    subject: string,
    load: (changes: Changes) => Flow<T> | Run<T>,
    { force = false }: { force?: boolean } = {},
  ): Flow<T> {
    if (this.#known?.subject !== subject) this.#known = { subject };
    const known = this.#known;

    // Noted first, so that the next load asks for what changed during this one. After a failure it is not kept.
    const startedAt = this.owner.app.use(Clock).now();
    const result = yield* load(known.since && !force ? { 'updated-at-min': known.since.toISOString() } : {});
    known.since = startedAt;

    return result;
  }
}
