type NamesHolding<T, Value> = { [Name in keyof T & string]: T[Name] extends Value ? Name : never }[keyof T &
  string];

/** How a value is read from an element: by a property's name, or by a function for anything deeper. */
export type Key<T, Value = unknown> =
  | (unknown extends Value ? keyof T : NamesHolding<T, Value>)
  | ((item: T) => Value);

export function readKey<T, Value = unknown>(item: T, key: Key<T, Value>): Value {
  return typeof key === 'function' ? key(item) : (item[key as keyof T] as Value);
}
