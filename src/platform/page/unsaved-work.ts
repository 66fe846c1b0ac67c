import { Service } from '@core/services/service';
import type { Unsubscribe } from '../events/listeners';
import { FlashMessages } from '../flash/flash-messages';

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

  /** Before a reload that the user has asked for. If something would be lost, they are told to see to it first. */
  mayReload(): boolean {
    if (!this.isEmpty) this.use(FlashMessages).warning('Save or discard your changes first.');

    return this.isEmpty;
  }

  /** For a reload that must not be held up. */
  giveUp(): void {
    this.#holders.clear();
  }
}
