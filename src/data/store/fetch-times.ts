import { Service } from '@core/services/service';
import type { RecordNode } from '@core/store/record-node';
import type { RelationshipField } from '@core/store/relationship-field';
import { Clock } from '@platform/clock/clock';

/** For this long, assume that no colleague has changed the record. */
export const FRESH_FOR_MS = 5 * 60_000;

/**
 * Remembers when a record was fetched only because it was missing, such as the customer behind an id. A page repeats its own
 * queries each time that it opens, but none of them reloads such a record. So it is fetched again after five minutes.
 */
export class FetchTimes extends Service {
  readonly #times = new WeakMap<RecordNode, Map<RelationshipField | undefined, number>>();

  note(node: RecordNode, field?: RelationshipField): void {
    const times = this.#times.get(node) ?? new Map<RelationshipField | undefined, number>();
    this.#times.set(node, times.set(field, this.#now));
  }

  isStale(node: RecordNode, field?: RelationshipField): boolean {
    const time = this.#times.get(node)?.get(field);
    return time !== undefined && this.#now - time > FRESH_FOR_MS;
  }

  /** Returns the records that were fetched too long ago. They count as fetched from now on, because the caller fetches them. */
  takeStale(nodes: Iterable<RecordNode>): RecordNode[] {
    const stale = [...nodes].filter((node) => this.isStale(node));
    for (const node of stale) this.note(node);
    return stale;
  }

  get #now(): number {
    return this.use(Clock).now().getTime();
  }
}
