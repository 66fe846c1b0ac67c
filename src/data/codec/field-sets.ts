import { dasherized } from '@core/store/names';
import type { RecordCatalog } from '@core/store/record-catalog';
import type { Field, RecordSchema } from '@core/store/record-schema';
import { includeText, type Query } from '../server/query';

type FieldSets = Map<string, string[]>;

/**
 * Adds the lists of fields that a request asks for. If the caller gave a list for a type, it stays, and only the
 * included relationships are added.
 */
export function withFieldSets(query: Query, schema: RecordSchema, catalog: RecordCatalog): Query {
  const mode = fieldSetMode(schema);
  const included = listOf(includeText(query));
  if (mode === 'all' && (!query.fields || included.length === 0)) return query;

  const given = Object.entries(mode === 'own' ? {} : (query.fields ?? {}));
  const sets: FieldSets = new Map(given.map(([type, names]) => [type, listOf(names)]));

  if (mode === 'includes') addIncluded(sets, schema, included, catalog);
  else addDeclared(sets, schema, catalog);
  linkIncluded(sets, schema, included);

  return { ...query, fields: Object.fromEntries([...sets].filter(([, names]) => names.length > 0)) };
}

function fieldSetMode({ options, folder, name }: RecordSchema) {
  return options.fieldSet ?? (folder || name.endsWith('-lite') ? 'declared' : 'all');
}

function listOf(names: string | readonly string[] = []): string[] {
  return [names].flat().flatMap((text) => text.split(',').filter(Boolean));
}

/** A field list writes `driverDay` as "driver-day", although resources use an older key. */
export function fieldSetName({ name, declared }: Field): string {
  return declared.key ?? dasherized(name);
}

function addDeclared(
  sets: FieldSets,
  schema: RecordSchema,
  catalog: RecordCatalog,
  seen = new Set<RecordSchema>(),
) {
  if (fieldSetMode(schema) === 'all' || sets.get(schema.wireType)?.length || seen.has(schema)) return;
  seen.add(schema);

  const { ignoreFields = [], polymorphicTypes = [] } = schema.options;
  const fields = [...schema.fields.values()].filter(
    ({ name, declared }) => !declared.clientOnly && !ignoreFields.includes(name),
  );
  if (!schema.isAbstract) sets.set(schema.wireType, fields.length > 0 ? fields.map(fieldSetName) : ['id']);

  const reached = [
    ...fields.flatMap((field) => (field.kind === 'attribute' ? [] : field.targetSchemas)),
    ...polymorphicTypes.map((name) => catalog.schemaOrStandIn(name)),
  ];
  for (const related of reached) addDeclared(sets, related, catalog, seen);
}

/**
 * Lists the included relationships. If the caller gave no list for an included record, the server sends only its id and its link to
 * the next included record.
 */
function addIncluded(sets: FieldSets, schema: RecordSchema, paths: string[], catalog: RecordCatalog): void {
  const add = (type: string, name: string) => sets.set(type, [...new Set(sets.get(type)).add(name)]);

  for (const path of paths.filter((include) => !include.includes('.'))) add(schema.wireType, path);

  for (const segments of paths.filter((include) => include.includes('.')).map((path) => path.split('.'))) {
    let current = schema;

    for (const [index, segment] of segments.entries()) {
      const [target] =
        current.relationships.find(({ name }) => dasherized(name) === segment)?.targetSchemas ?? [];
      if (!target && index === 0) break;
      if (!target) continue;

      const next = segments[index + 1];
      if (!sets.get(target.wireType)?.length) add(target.wireType, 'id');
      if (next) add(target.wireType, next);
      current = catalog.schemaOrStandIn(target.resource);
    }
  }
}

/** The server includes a record only if the field list contains the relationship that leads to it. */
function linkIncluded(sets: FieldSets, schema: RecordSchema, paths: readonly string[]): void {
  for (const path of paths) {
    let owners: readonly RecordSchema[] = [schema];

    for (const segment of path.split('.')) {
      const links = owners.flatMap(({ wireType, relationships }) => {
        const link = relationships.find((each) => dasherized(each.name) === segment);
        return link ? [{ link, names: sets.get(wireType) }] : [];
      });

      for (const { link, names } of links)
        if (names?.length && !names.includes(fieldSetName(link))) names.push(fieldSetName(link));
      owners = links.flatMap(({ link }) => link.targetSchemas);
    }
  }
}
