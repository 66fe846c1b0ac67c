export type Unsubscribe = () => void;

/** The listeners of one event, called in the order in which they were added. */
export class Listeners<Arguments extends unknown[] = []> {
  #listeners: readonly ((...values: Arguments) => void)[] = [];

  readonly add = (listener: (...values: Arguments) => void): Unsubscribe => {
    this.#listeners = [...this.#listeners, listener];
    return () => {
      this.#listeners = this.#listeners.filter((other) => other !== listener);
    };
  };

  emit(...values: Arguments): void {
    for (const listener of this.#listeners) listener(...values);
  }
}
