import { peekRelated, relatedId } from '@core/store/related';
import { NODE, StoreRecord } from '@core/store/store-record';

/** Reads a path through records and plain objects, and never fetches. A deleted record counts as missing. */
export function valueAtPath(value: unknown, [name, ...rest]: readonly string[]): unknown {
  if (name === undefined) return value;
  if (value === null || value === undefined) return undefined;

  if (value instanceof StoreRecord) {
    const field = value.recordSchema.fields.get(name);
    if (value.isDeleted) return field?.kind === 'hasMany' ? [] : undefined;

    if (field && field.kind !== 'attribute') {
      if (field.kind === 'belongsTo' && rest[0] === 'id') return relatedId(value[NODE], field);

      const related = peekRelated(value[NODE], field);
      return valueAtPath(Array.isArray(related) ? [...related] : related, rest);
    }
  }

  return valueAtPath(Reflect.get(Object(value), name), rest);
}
