import { isSameValue } from '@core/reactive/is-same-value';

/** The values that the record does not have already. Null and undefined count as the same. */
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
