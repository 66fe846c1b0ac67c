import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { uniq } from '@lib/lists/uniq';
import { Haptics } from '../shell/haptics';
import { NotificationSounds } from '../sounds/notification-sounds';
import { Flash, type FlashOptions, type FlashType } from './flash';

/** The short messages on screen, oldest first. */
export class FlashMessages extends Service {
  @tracked accessor queue: readonly Flash[] = [];
  #lastId = 0;

  add<Data>(options: FlashOptions<Data>): Flash {
    if (options.subject) this.withdraw(options.subject);

    const id = ++this.#lastId;
    // The queue does not know the type of each message's `data`. Only the message's own view reads it.
    const flash = new Flash(id, options as FlashOptions, () => {
      this.queue = this.queue.filter((other) => other.id !== id);
    });

    this.queue = [...this.queue, flash];
    this.use(Haptics).hapticForFlashMessage(flash.type);
    if (options.sound) this.use(NotificationSounds).playNotificationSound(flash.type);
    return flash;
  }

  readonly success = this.#shortForm('success');
  readonly info = this.#shortForm('info');
  readonly warning = this.#shortForm('warning');
  readonly error = this.#shortForm('error');
  readonly love = this.#shortForm('love');

  /**
   * Shows a warning until the user closes it. Warnings with the same heading share one message, with a line for each: for
   * example, all plans of a rainy day. With `options`, it is a message of another type.
   */
  warnOfEach(heading: string, line: string, options: FlashOptions = { type: 'warning' }): void {
    const open = this.queue.find(({ message }) => message.startsWith(`${heading}\n`));
    const lines = uniq([...(open?.message.split('\n') ?? [heading]), line]);

    open?.exitMessage();
    this.add({ ...options, message: lines.join('\n'), sticky: true });
  }

  /** Returns the open message about this subject. */
  about(subject: string): Flash | undefined {
    return this.queue.find(({ options }) => options.subject === subject);
  }

  /** Removes the message about this subject, if it is open. Call this when the message is no longer true. */
  withdraw(subject: string): void {
    this.about(subject)?.exitMessage();
  }

  clearMessages(): void {
    for (const flash of this.queue) flash.exitMessage();
  }

  override destroy(): void {
    this.clearMessages();
    super.destroy();
  }

  #shortForm(type: FlashType) {
    return (message: string, options?: Omit<FlashOptions, 'message' | 'type'>): Flash =>
      this.add({ ...options, message, type });
  }
}
