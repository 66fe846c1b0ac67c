import type { Owner } from '@core/services/owner';
import type { Flow, Work } from '@core/tasks/run';
import { Clock } from '@platform/clock/clock';
import { Server } from '../server/server';

/** How long a record that was deleted or moved elsewhere may stay, since that is no change to a question. */
const WHOLE_EVERY_MS = 10 * 60_000;

/** Others can read a change only some time after the moment that the server notes for it. */
const OVERLAP_MS = 2 * 60_000;

/** Spread it into a query's filter. It is empty when everything must be loaded. */
export interface Changes {
  'updated-at-min'?: string;
}

/**
 * Lets a live screen load everything once, and from then on only what has changed. Every ten minutes, and after
 * `forget`, it loads everything again.
 *
 *     yield* this.incremental.load(planId, (changes) => queryAll.perform('incident', { filter: { ...changes } }));
 */
export class IncrementalLoad {
  #known: { subject: string; since?: string; wholeSince?: number } | undefined;

  constructor(private readonly owner: Pick<Owner, 'app'>) {}

  /** `subject` names what is shown, such as an id or a day. Another subject than the last one is loaded in full. */
  *load<T>(
    subject: string,
    load: (changes: Changes) => Work<T>,
    { force = false }: { force?: boolean } = {},
  ): Flow<T> {
    if (this.#known?.subject !== subject) this.#known = { subject };
    const known = this.#known;

    // Noted first, so that the next load asks for what changed during this one. After a failure it is not kept.
    const clock = this.owner.app.use(Clock);
    const startedAt = clock.now().getTime();
    const isWhole = force || !known.wholeSince || Math.abs(startedAt - known.wholeSince) >= WHOLE_EVERY_MS;

    const result = yield* load(isWhole || !known.since ? {} : { 'updated-at-min': known.since });
    // By the responses to this load, since somebody may just have put the device's clock right.
    const passed = Math.max(clock.now().getTime() - startedAt, 0);
    known.since = new Date(this.owner.app.use(Server).now().getTime() - passed - OVERLAP_MS).toISOString();
    if (isWhole) known.wholeSince = startedAt;

    return result;
  }

  /** For "Refresh": the next load brings everything. */
  forget(): void {
    this.#known = undefined;
  }
}
