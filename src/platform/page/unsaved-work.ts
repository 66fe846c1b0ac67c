import { Service } from '@core/services/service';
import type { Unsubscribe } from '../events/listeners';

/** The one account of what would be lost with the page: drafts, changed forms, uploads and queued saves. */
export class UnsavedWork extends Service {
  readonly #holders = new Set<{ hasWork: () => boolean }>();

  /** Not observable: ask at the moment of leaving. */
  get isEmpty(): boolean {
    return ![...this.#holders].some(({ hasWork }) => hasWork());
  }

  /** Counts as unsaved work whenever `hasWork` says so, until the returned function is called. */
  add(hasWork: () => boolean = () => true): Unsubscribe {
    const holder = { hasWork };
    this.#holders.add(holder);

    return () => void this.#holders.delete(holder);
  }

  /** For a reload that must not be held up. */
  giveUp(): void {
    this.#holders.clear();
  }
}
