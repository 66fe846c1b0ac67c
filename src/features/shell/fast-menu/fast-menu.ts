import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';

type Listener = (question: string | undefined) => void;

/** Lets any screen open the assistant's fast menu, which lies in a later area and listens here. */
export class FastMenu extends Service {
  @tracked private accessor listeners: readonly Listener[] = [];

  /** While this is false, do not show a button that opens the menu. */
  get isAvailable(): boolean {
    return this.listeners.length > 0;
  }

  open(question?: string): void {
    for (const listener of this.listeners) listener(question);
  }

  /** Returns the function that stops listening. */
  listen(listener: Listener): () => void {
    this.listeners = [...this.listeners, listener];

    return () => {
      this.listeners = this.listeners.filter((each) => each !== listener);
    };
  }
}
