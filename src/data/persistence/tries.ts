import { isSameJson } from '@core/store/is-same-json';
import { enteredIn, type Run } from '@core/tasks/run';
import type { OutgoingResource } from '../server/document';

/** A record that was to be created, as far as that has come. */
export interface Creation {
  sent: OutgoingResource;
  /** Once the server is known to have it. */
  id?: string;
  isSaved?: boolean;
  /** Looks for it, after a create that got no response. Takes what is sent next. */
  find?: (next: OutgoingResource) => Promise<string | undefined>;
}

/** The tries of one form. Each goes on with what those before have left, so that it makes no twins. */
export class Tries {
  #creations: readonly Creation[] = [];
  readonly #ofThisTry = new Set<Creation>();

  /** `repeatsAll`: each try also creates what has been saved already. */
  constructor(private readonly repeatsAll = false) {}

  /** Whether the server may have something that the form knows nothing of. */
  get hasLost(): boolean {
    return this.#creations.some(({ find }) => find);
  }

  run<T>(work: () => Run<T>): Run<T> {
    this.#creations = this.#creations.filter(({ isSaved }) => this.repeatsAll || !isSaved);
    this.#ofThisTry.clear();

    const run = enteredIn(this, work);
    run.onFinish(({ state }) => {
      if (state === 'succeeded') this.#creations = [];
    });
    return run;
  }

  /**
   * What earlier tries have left of a record that is now to be created: of the same object, or else of one with the same values,
   * or else of the only one of its type that belongs to the same records, or the only one at all.
   */
  creationOf(resource: OutgoingResource, ofObject?: Creation): Creation {
    const akin = this.#creations.filter(({ sent }) => sent.type === resource.type);
    const beside = akin.filter(({ sent }) => isSameJson(sent.relationships, resource.relationships));
    const candidates = [
      ofObject,
      ...akin.filter(({ sent }) => isSameJson(sent, resource)),
      ...[beside, akin].map((some) => (some.length === 1 ? some[0] : undefined)),
    ];

    const left = candidates.find((each) => each && !this.#ofThisTry.has(each));
    const creation = left ?? { sent: resource };
    this.#creations = [...this.#creations.filter((each) => each !== creation), creation];
    this.#ofThisTry.add(creation);
    return creation;
  }
}
