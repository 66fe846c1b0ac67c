import { isSameValue } from '@core/reactive/is-same-value';

/** Returns the values that differ from the record's. Null and undefined count as equal. */
export function changedValues<Values extends object>(
  record: { readonly [Name in keyof NoInfer<Values>]: unknown },
  values: Values,
): Partial<Values> {
  const changes: Partial<Values> = {};

  for (const name in values) {
    if (!isSameValue(record[name] ?? null, values[name] ?? null)) changes[name] = values[name];
  }
  return changes;
}
