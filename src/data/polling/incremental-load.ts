import type { Owner } from '@core/services/owner';
import type { Flow, Work } from '@core/tasks/run';
import { Clock } from '@platform/clock/clock';
import { Server } from '../server/server';

/**
 * How often to load everything. A load of changes cannot tell that a record was deleted or has left the list, so such a record
 * may stay on screen for as long.
 */
const FULL_LOAD_EVERY_MS = 10 * 60_000;

/**
 * How far each load reaches back before the last one began. The server may stamp a change at 10:00 and let others read it only
 * at 10:01. A load between the two misses it, so the next one must ask for it again.
 */
const OVERLAP_MS = 2 * 60_000;

/** Spread it into a query's filter. It is empty for a full load. */
export interface Changes {
  'updated-at-min'?: string;
}

/**
 * Loads everything once, and after that only what has changed. Every ten minutes, and after `forget()`, it loads everything
 * again.
 *
 *     yield* this.incremental.load(planId, (changes) => queryAll.perform('incident', { filter: { ...changes } }));
 */
export class IncrementalLoad {
  /** `changesSince` is by the server's clock, `fullLoadAt` by the device's. */
  #progress: { subject: string; changesSince?: string; fullLoadAt?: number } | undefined;

  constructor(private readonly owner: Pick<Owner, 'app'>) {}

  /** `subject` says what is on screen, such as a plan's id or a day. When it changes, everything is loaded. */
  *load<T>(
    subject: string,
    load: (changes: Changes) => Work<T>,
    { force = false }: { force?: boolean } = {},
  ): Flow<T> {
    if (this.#progress?.subject !== subject) this.#progress = { subject };
    const progress = this.#progress;

    // Read before the load, so that the next one also gets what changes during this one.
    const clock = this.owner.app.use(Clock);
    const startedAt = clock.now().getTime();
    const isFullLoad =
      force || !progress.fullLoadAt || Math.abs(startedAt - progress.fullLoadAt) >= FULL_LOAD_EVERY_MS;

    const result = yield* load(
      isFullLoad || !progress.changesSince ? {} : { 'updated-at-min': progress.changesSince },
    );

    // Use the server's clock, which is known from its responses. The device's may be wrong, or be corrected at any moment.
    const duration = Math.max(clock.now().getTime() - startedAt, 0);
    const serverNow = this.owner.app.use(Server).now().getTime();
    progress.changesSince = new Date(serverNow - duration - OVERLAP_MS).toISOString();
    if (isFullLoad) progress.fullLoadAt = startedAt;

    return result;
  }

  /** Makes the next load a full one. "Refresh" calls this. */
  forget(): void {
    this.#progress = undefined;
  }
}
