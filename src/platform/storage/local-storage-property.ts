import { tracked } from '@core/reactive/tracked';
import type { Owner } from '@core/services/owner';
import { PersistedProperties } from './persisted-properties';

const TWELVE_HOURS = 43_200_000;

export interface LocalStoragePropertyOptions<This, Value> {
  /** The value of the field if nothing valid is stored. */
  defaultValue?: Value | ((instance: This) => Value);
  /** How many milliseconds to keep the value after its last change. `true` means 12 hours. */
  expiry?: number | true;
}

/**
 * A tracked field that survives a reload, under a dotted path of the "ui" storage. A path of false keeps nothing.
 *
 *     @localStorageProperty('board.filters.zoom', { defaultValue: 1, expiry: true }) accessor zoom!: number;
 */
export function localStorageProperty<This extends Owner, Value>(
  path: string | false | ((instance: This) => string | false),
  { defaultValue, expiry }: LocalStoragePropertyOptions<This, NoInfer<Value>> = {},
) {
  const lifetime = expiry === true ? TWELVE_HOURS : expiry;
  const pathFor = (instance: This) => (typeof path === 'function' ? path(instance) : path);
  const defaultFor = (instance: This) =>
    defaultValue instanceof Function ? defaultValue(instance) : defaultValue;

  return (
    field: ClassAccessorDecoratorTarget<This, Value>,
    context: ClassAccessorDecoratorContext<This, Value>,
  ): ClassAccessorDecoratorResult<This, Value> => {
    const memory = tracked(field, context) as ClassAccessorDecoratorTarget<This, Value>;

    return {
      get() {
        const held = memory.get.call(this);
        const storagePath = pathFor(this);
        if (storagePath === false || held != null) return held;

        return (this.use(PersistedProperties).read(storagePath, lifetime) ?? defaultFor(this)) as Value;
      },

      set(value) {
        const storagePath = pathFor(this);
        if (storagePath !== false && value != null) {
          this.use(PersistedProperties).write(storagePath, value, lifetime);
        }
        memory.set.call(this, value);
      },
    };
  };
}
