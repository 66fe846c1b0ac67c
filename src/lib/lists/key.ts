type NamesHolding<T, Value> = { [Name in keyof T & string]: T[Name] extends Value ? Name : never }[keyof T &
  string];

/** Tells how to read a value from an element: the name of a property, or a function. */
export type Key<T, Value = unknown> =
  | (unknown extends Value ? keyof T : NamesHolding<T, Value>)
  | ((item: T) => Value);

export function readKey<T, Value = unknown>(item: T, key: Key<T, Value>): Value {
  return typeof key === 'function' ? key(item) : (item[key as keyof T] as Value);
}
