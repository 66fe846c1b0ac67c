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
  const included = listOf(includeText(query));
  if (!asksForDeclared(schema) && (!query.fields || included.length === 0)) return query;

  const given = Object.entries(query.fields ?? {});
  const sets: FieldSets = new Map(given.map(([type, names]) => [type, listOf(names)]));
  addDeclared(sets, schema, catalog);
  linkIncluded(sets, schema, included);

  return { ...query, fields: Object.fromEntries([...sets].filter(([, names]) => names.length > 0)) };
}

function asksForDeclared({ options, folder, name }: RecordSchema): boolean {
  return options.asksForDeclared ?? (!!folder || name.endsWith('-lite'));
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
  if (!asksForDeclared(schema) || sets.get(schema.wireType)?.length || seen.has(schema)) return;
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
