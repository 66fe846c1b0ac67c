import type { Row } from '../database/row';
import { fieldKeyOf, type ResourceType } from '../schema/resource-type';
import type { Schema } from '../schema/schema';

/** Whether a dotted path leads to a field, for at least one member of each polymorphic step. */
export function isFieldPath(
  schema: Schema,
  types: readonly ResourceType[],
  [name = '', ...rest]: readonly string[],
  { toRelationship = false } = {},
): boolean {
  return types.some((type) => {
    const key = fieldKeyOf(type, name);
    const relationship = key === undefined ? undefined : type.relationships.get(key);
    if (!relationship) return rest.length === 0 && !toRelationship && (key !== undefined || name === 'id');
    if (rest.length === 0) return true;

    // An abstract target without known members may have any field.
    const targets = schema.family(relationship.target);
    return targets.length === 0 || isFieldPath(schema, targets, rest, { toRelationship });
  });
}

/** Reads the values, or the rows, at the end of a dotted path. */
export function pathReader([name = '', ...rest]: readonly string[]): (row: Row) => unknown[] {
  const readRest = rest.length > 0 ? pathReader(rest) : undefined;
  const keys = new Map<ResourceType, string | undefined>();

  return (row) => {
    if (name === 'id') return [row.id];

    if (!keys.has(row.schema)) keys.set(row.schema, fieldKeyOf(row.schema, name));
    const key = keys.get(row.schema);
    if (key === undefined) return [];
    if (!row.schema.relationships.has(key)) return [row.get(key) ?? []].flat();

    return readRest ? row.many(key).flatMap(readRest) : row.many(key);
  };
}
