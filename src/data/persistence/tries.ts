import { isSameJson } from '@core/store/is-same-json';
import { enteredIn, type Run } from '@core/tasks/run';
import type { OutgoingResource } from '../server/document';

export interface Creation {
  sent: OutgoingResource;
  /** Set once the server has the record. */
  id?: string;
  isSaved?: boolean;
  /** Set if a create got no response. Searches the server for its record. */
  find?: (next: OutgoingResource, timeLimitMs?: number) => Promise<string | undefined>;
  /** Whether a record that may be this one has been loaded since. */
  isPerhapsLoaded?: () => boolean;
}

/**
 * The saves of one form. If a save fails half-way, the next one continues with the records that were created already,
 * instead of creating them twice.
 */
export class Tries {
  #creations: readonly Creation[] = [];
  readonly #ofThisTry = new Set<Creation>();
  #lastRun: Run<unknown> | undefined;

  /** With `repeatsAll`, each try also creates the records again that were saved before. */
  constructor(private readonly repeatsAll = false) {}

  /** Whether the server may have a record that the form does not show, such as a row that was removed after a lost response. */
  get hasLost(): boolean {
    // Some forms look for the record themselves, and then go on with it.
    const isFound = ({ isPerhapsLoaded }: Creation) => this.#lastRun?.isSuccessful && isPerhapsLoaded?.();
    return this.#creations.some((creation) => creation.find && !isFound(creation));
  }

  run<T>(work: () => Run<T>): Run<T> {
    // `trySave` returns false if a save has failed.
    if (this.#lastRun?.isSuccessful && this.#lastRun.value !== false) this.#creations = [];
    this.#creations = this.#creations.filter(({ isSaved }) => this.repeatsAll || !isSaved);
    this.#ofThisTry.clear();

    const run = enteredIn(this, work);
    this.#lastRun = run;
    return run;
  }

  /**
   * Finds the record of an earlier try that this new record repeats. The first that is found counts:
   * 1. that of the same record object
   * 2. one with the same values
   * 3. the only one of its type with the same links
   * 4. the only one of its type
   */
  creationOf(resource: OutgoingResource, ofSameRecord?: Creation): Creation {
    const sameType = this.#creations.filter(({ sent }) => sent.type === resource.type);
    const sameLinks = sameType.filter(({ sent }) => isSameJson(sent.relationships, resource.relationships));
    const candidates = [
      ofSameRecord,
      ...sameType.filter(({ sent }) => isSameJson(sent, resource)),
      ...[sameLinks, sameType].map((some) => (some.length === 1 ? some[0] : undefined)),
    ];

    const earlier = candidates.find((each) => each && !this.#ofThisTry.has(each));
    const creation = earlier ?? { sent: resource };
    this.#creations = [...this.#creations.filter((each) => each !== creation), creation];
    this.#ofThisTry.add(creation);
    return creation;
  }
}
