/**
 * Returns a function that calculates each result only once. It keeps all results, so use it only if
 * there are few different arguments.
 */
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
