import type { App, ServiceClass } from '@core/services/app';
import { Service } from '@core/services/service';
import { observable, runInAction } from 'mobx';
import { BrowserStorage } from './browser-storage';
import { parseJsonObject, valueAt, withValueAt, type JsonObject } from './json';

/** A dotted path, such as "board.filters". If a key itself contains a dot, use a list of keys. */
export type StoragePath = string | readonly string[];

const keysOf = (path: StoragePath) => (typeof path === 'string' ? path.split('.') : path);

/**
 * A JSON object in the browser's storage. Views that read a top-level key redraw when it changes, also if another tab has changed
 * it.
 */
export class NamedStorage extends Service {
  readonly #storage = this.use(BrowserStorage);
  readonly #values = observable.map<string, unknown>(undefined, { deep: false });
  readonly #key: string;
  readonly #initialState: JsonObject;

  constructor(app: App, name: string, initialState: JsonObject) {
    super(app);
    this.#key = `storage:${name}`;
    this.#initialState = initialState;

    this.#show(this.#read());
    this.onDestroy(
      this.#storage.outsideChanges.add((key) => {
        if (key === this.#key || key === null) this.#show(this.#read());
      }),
    );
  }

  /** The result may have another type than `Value`, because an earlier version of the client may have stored it. */
  get<Value = unknown>(path: StoragePath): Value | undefined {
    const [key = '', ...rest] = keysOf(path);
    return valueAt(this.#values.get(key), rest) as Value | undefined;
  }

  /** Stores a value as JSON, so a date is a text when you read it again. */
  set(path: StoragePath, value: unknown): void {
    // Start from the stored values. Another tab may have just changed them.
    const state = withValueAt(this.#read(), keysOf(path), value);

    this.#storage.setItem(this.#key, JSON.stringify(state));
    this.#show(this.#read());
  }

  remove(path: StoragePath): void {
    if (this.get(path) !== undefined) this.set(path, undefined);
  }

  #read(): JsonObject {
    return { ...this.#initialState, ...parseJsonObject(this.#storage.getItem(this.#key)) };
  }

  #show(state: JsonObject): void {
    runInAction(() => {
      for (const key of new Set([...this.#values.keys(), ...Object.keys(state)])) {
        const hasChanged = JSON.stringify(state[key]) !== JSON.stringify(this.#values.get(key));
        if (hasChanged) this.#values.set(key, state[key]);
      }
    });
  }
}

/** Declares a service for the stored object "storage:" + `name`. */
export function namedStorage(name: string, initialState: JsonObject = {}): ServiceClass<NamedStorage> {
  return class extends NamedStorage {
    constructor(app: App) {
      super(app, name, initialState);
    }
  };
}
