import { Service } from '@core/services/service';
import type { Unsubscribe } from '../events/listeners';
import { FlashMessages } from '../flash/flash-messages';

/** Tells whether the user would lose something if the page closed: drafts, changed forms, uploads or waiting saves. */
export class UnsavedWork extends Service {
  readonly #holders = new Set<{ hasWork: () => boolean }>();

  /** This is not observable. Read it when the user is about to leave. */
  get isEmpty(): boolean {
    return ![...this.#holders].some(({ hasWork }) => hasWork());
  }

  /** Counts as unsaved work while `hasWork` returns true. The returned function removes it. */
  add(hasWork: () => boolean = () => true): Unsubscribe {
    const holder = { hasWork };
    this.#holders.add(holder);

    return () => void this.#holders.delete(holder);
  }

  /** Call this before a reload that the user has asked for. If they would lose something, tells them so and returns false. */
  mayReload(): boolean {
    if (!this.isEmpty) this.use(FlashMessages).warning('Save or discard your changes first.');

    return this.isEmpty;
  }

  /** Call this before a reload that must happen, even if the user loses something. */
  giveUp(): void {
    this.#holders.clear();
  }
}
