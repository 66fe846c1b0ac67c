/** A function that works out each result once. It keeps them all, so its arguments must be few. */
export function remembered<Key, Value>(workOut: (key: Key) => Value): (key: Key) => Value {
  const results = new Map<Key, Value>();

  return (key) => {
    const known = results.get(key);
    if (known !== undefined) return known;

    const result = workOut(key);
    results.set(key, result);
    return result;
  };
}
