import { untracked } from 'mobx';

/** A getter that runs once for each instance, at its first read. So a record creates its tasks only when they are used. */
export function lazy<This extends object, T>(
  create: (this: This) => T,
  _context: ClassGetterDecoratorContext<This, T>,
): (this: This) => T {
  const made = new WeakMap<This, { value: T }>();

  return function () {
    const entry = made.get(this) ?? { value: untracked(() => create.call(this)) };
    made.set(this, entry);

    return entry.value;
  };
}
