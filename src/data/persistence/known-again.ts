import type { RecordCatalog } from '@core/store/record-catalog';
import type { Field, RecordSchema } from '@core/store/record-schema';
import type { RelationshipField } from '@core/store/relationship-field';
import { classify } from '@lib/text/casing';
import { compact, isBlank } from '@lib/values/presence';
import type { OutgoingResource, WireReference, WireResource } from '../server/document';
import type { Query } from '../server/query';
import { resourcePath } from '../server/server';

/** A request that brings a sent record among others. */
export interface Search {
  path: string;
  query: Query;
  /** Nothing says that the server knows the filter. It may refuse it, or pass over it. */
  isGuess: boolean;
  /** Whether one of those others is the record that was sent. */
  isMatch: (found: WireResource) => boolean;
}

/** Nothing, where the server cannot be asked. */
export function searchFor(
  sent: OutgoingResource,
  schema: RecordSchema,
  catalog: RecordCatalog,
): Search | undefined {
  // A new record that sent no members is not one that has some.
  const fields = identifyingFields(sent, schema).filter(
    (field) => field.kind === 'hasMany' || !isBlank(sentValue(field, sent)),
  );
  const declared = fields.flatMap((field) =>
    [schema.options.knownBy?.[field.name] ?? []].flat().map((key) => ({ field, key })),
  );

  const parent = declared.length === 0 ? parentOf(sent, fields, catalog) : undefined;
  const isGuess = declared.length === 0 && !parent;
  const owner = fields.find(({ kind }) => kind === 'belongsTo');
  const filters = isGuess && owner ? [{ field: owner, key: owner.wireKey }] : declared;
  if (filters.length === 0 && !parent) return undefined;

  const settled = isGuess ? new Set() : new Set([...declared.map(({ field }) => field), parent?.field]);
  const open = fields.filter((field) => field.kind === 'attribute' || !settled.has(field));
  // A response names the other side of a link only where that is included.
  const include = open.flatMap(({ kind, wireKey }) => (kind === 'attribute' ? [] : wireKey)).join(',');

  return {
    isGuess,
    path: parent?.path ?? resourcePath(schema.wireType),
    query: {
      ...(!parent && {
        filter: Object.fromEntries(filters.map(({ field, key }) => [key, filterValue(field, sent)])),
      }),
      include,
    },
    isMatch: (found) => open.every((field) => isSame(sentValue(field, sent), foundValue(field, found))),
  };
}

/** Whether two creates mean the same record. */
export function isSameCreate(a: OutgoingResource, b: OutgoingResource, schema: RecordSchema): boolean {
  return (
    a.type === b.type &&
    [...identifyingFields(a, schema), ...identifyingFields(b, schema)].every((field) =>
      isSame(sentValue(field, a), sentValue(field, b)),
    )
  );
}

/** The fields by which the type says that it is known, or else all that was sent. */
function identifyingFields(sent: OutgoingResource, { fields, options }: RecordSchema): Field[] {
  if (options.knownBy) return compact(Object.keys(options.knownBy).map((name) => fields.get(name)));
  return [...fields.values()].filter(
    ({ wireKey }) => wireKey in sent.attributes || wireKey in sent.relationships,
  );
}

/** The record to which it belongs, whose own address lists it. */
function parentOf(sent: OutgoingResource, fields: readonly Field[], catalog: RecordCatalog) {
  const parents = fields.flatMap((field) => {
    const parent = field.kind === 'belongsTo' && sent.relationships[field.wireKey]?.data;
    if (!parent || Array.isArray(parent)) return [];

    const schema = catalog.schemaOrStandIn(field.relatedSchema(parent.type).resource);
    return { field, id: parent.id, inverse: field.inverseOn(schema), others: listsOf(field.owner, schema) };
  });

  for (const { field, id, inverse } of [
    ...parents,
    // A list that is not kept in step will do, if it is the only one of such records.
    ...parents.map((parent) => ({ ...parent, inverse: parent.others.length === 1 && parent.others[0] })),
  ]) {
    if (inverse && !inverse.declared.clientOnly)
      return { field, path: resourcePath(inverse.owner.wireType, id, inverse.wireKey) };
  }
  return undefined;
}

function listsOf({ kinds }: RecordSchema, { relationships }: RecordSchema): RelationshipField[] {
  return relationships.filter(
    ({ kind, targets }) => kind === 'hasMany' && targets.some((each) => kinds.includes(each)),
  );
}

function filterValue(field: Field, { attributes, relationships }: OutgoingResource): unknown {
  if (field.kind === 'attribute') return attributes[field.wireKey];

  const isOfOneType = field.targetSchemas.length === 1 && !field.targetSchemas[0]?.isAbstract;
  return [relationships[field.wireKey]?.data ?? []]
    .flat()
    .map(({ type, id }) => (isOfOneType ? id : `${classify(field.relatedSchema(type).resource)}|${id}`));
}

function sentValue({ kind, wireKey }: Field, { attributes, relationships }: OutgoingResource): unknown {
  return kind === 'attribute' ? attributes[wireKey] : idsOf(relationships[wireKey]?.data);
}

/** What a response leaves out is no difference, but for a link, which was asked for. */
function foundValue({ kind, wireKey }: Field, { attributes, relationships }: WireResource): unknown {
  return kind === 'attribute' ? attributes?.[wireKey] : idsOf(relationships?.[wireKey]?.data);
}

function idsOf(data: WireReference | WireReference[] | null | undefined): string[] {
  return [data ?? []]
    .flat()
    .map(({ id }) => String(id))
    .toSorted();
}

function isSame(a: unknown, b: unknown): boolean {
  return a === undefined || b === undefined || (isBlank(a) && isBlank(b)) || plain(a) === plain(b);
}

/** "2030-05-14T07:00:00-05:00" and "…T12:00:00.000Z" are one moment, "5.0" and 5 one number. */
function plain(value: unknown): unknown {
  if (Array.isArray(value))
    return value
      .map((each) => String(plain(each)))
      .toSorted()
      .join();
  if (typeof value !== 'string') return typeof value === 'object' ? JSON.stringify(value) : value;

  const text = value.trim();
  if (/^\d{4}-\d\d-\d\dT/.test(text)) return Math.trunc(Date.parse(text) / 1000);
  return /^-?\d+(\.\d+)?$/.test(text) ? Number(text) : text;
}
