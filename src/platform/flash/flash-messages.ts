import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import { uniq } from '@lib/lists/uniq';
import { Haptics } from '../shell/haptics';
import { NotificationSounds } from '../sounds/notification-sounds';
import { Flash, type FlashOptions, type FlashType } from './flash';

/** The transient notices on screen, oldest first. */
export class FlashMessages extends Service {
  @tracked accessor queue: readonly Flash[] = [];
  #lastId = 0;

  add<Data>(options: FlashOptions<Data>): Flash {
    const id = ++this.#lastId;
    // The queue forgets each notice's kind of data; its view, which travels with it, is the only reader.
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

  /** A warning that stays. What holds for many, such as the plans of a rainy day, is one notice with a line for each. */
  warnOfEach(heading: string, line: string): void {
    const open = this.queue.find(({ message }) => message.startsWith(`${heading}\n`));
    const lines = uniq([...(open?.message.split('\n') ?? [heading]), line]);

    open?.exitMessage();
    this.warning(lines.join('\n'), { sticky: true });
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
