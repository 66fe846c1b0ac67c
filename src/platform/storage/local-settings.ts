import { Service } from '@core/services/service';
import { UiStorage } from './ui-storage';

const pathOf = (group: string | null, key: string) => (group === null ? [key] : [group, key]);

/** Reads and writes the interface choices by an optional group and a key. Readers follow changes. */
export class LocalSettings extends Service {
  readonly #storage = this.use(UiStorage);

  /** Null when the group does not exist, undefined when only the key is missing. */
  getSetting<Value = unknown>(group: string | null, key: string): Value | null | undefined {
    if (group !== null && this.#storage.get([group]) == null) return null;

    return this.#storage.get<Value>(pathOf(group, key));
  }

  /** A setting read as a flag: unset is off. */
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
