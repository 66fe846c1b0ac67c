import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';

/**
 * Cleans up when the user leaves a form, for example by dropping its unsaved rows. If a save is running, the clean-up waits for its
 * end. Otherwise, it would drop rows that the save has still to send.
 */
export class CleanUp {
  #isSaving = false;

  constructor(
    private readonly form: Owner,
    private readonly run: () => void,
  ) {
    form.onDestroy(() => {
      if (!this.#isSaving) run();
    });
  }

  /** Runs a save of the form. */
  *after<T>(save: Flow<T>): Flow<T> {
    this.#isSaving = true;

    try {
      return yield* save;
    } finally {
      this.#isSaving = false;
      if (this.form.isDestroyed) this.run();
    }
  }
}
