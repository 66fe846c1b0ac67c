import { Service } from '@core/services/service';
import { UiStorage } from './ui-storage';

const pathOf = (group: string | null, key: string) => (group === null ? [key] : [group, key]);

/**
 * Stores how the user has set up the screens. Each setting has a key, and can belong to a group. Views
 * redraw when a setting changes.
 */
export class LocalSettings extends Service {
  readonly #storage = this.use(UiStorage);

  /** Returns null if the group does not exist, and undefined if only the key is missing. */
  getSetting<Value = unknown>(group: string | null, key: string): Value | null | undefined {
    if (group !== null && this.#storage.get([group]) == null) return null;

    return this.#storage.get<Value>(pathOf(group, key));
  }

  /** Whether a setting is on. A setting without a value is off. */
  isOn(group: string | null, key: string): boolean {
    return Boolean(this.getSetting(group, key));
  }

  setSetting(group: string | null, key: string, value: unknown): void {
    this.#storage.set(pathOf(group, key), value);
  }

  toggleSetting(group: string | null, key: string): void {
    this.setSetting(group, key, !this.isOn(group, key));
  }
}
