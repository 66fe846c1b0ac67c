import type { Attribute as DeclaredAttribute } from '@core/store/fields';
import { dasherized } from '@core/store/names';
import type { RecordCatalog } from '@core/store/record-catalog';
import type { RecordSchema } from '@core/store/record-schema';
import type { RelationshipField } from '@core/store/relationship-field';
import type { Relationship, TypeDeclaration } from './resource-type';

/** Derives the server's types from the client's records. Full record types come first, so that they win over light copies. */
export function declarationsOfRecords(catalog: RecordCatalog): TypeDeclaration[] {
  const schemas = catalog.schemas.toSorted((a, b) => Number(a.isCopy) - Number(b.isCopy));
  const declarations = schemas.map((schema) => declarationOf(schema, catalog));

  // A list of targets is an abstract type without a name.
  const declared = new Set(declarations.map(({ type }) => type));
  const unions = new Set(schemas.flatMap((schema) => schema.relationships.map(targetOf)).filter(isUnion));
  const members = [...unions].flatMap((union) =>
    union.split(' or ').flatMap((type) => (declared.has(type) ? [{ type, abstractTypes: [union] }] : [])),
  );

  return [...declarations, ...members];
}

function declarationOf(schema: RecordSchema, catalog: RecordCatalog): TypeDeclaration {
  const isOnWire = (field: { declared: { clientOnly?: boolean } }) => !field.declared.clientOnly;
  const kinds = schema.kinds.map((kind) => catalog.schemaOrStandIn(kind));
  const renamed = [...schema.fields.values()].filter(({ name, wireKey }) => dasherized(name) !== wireKey);

  return {
    type: schema.wireType,
    name: schema.resource,
    isAbstract: schema.isAbstract,
    base: schema.ancestors[0]?.wireType,
    abstractTypes: kinds.filter((kind) => kind.isAbstract || !kind.isDeclared).map((kind) => kind.wireType),
    aliases: Object.fromEntries(renamed.map(({ name, wireKey }) => [dasherized(name), wireKey])),
    attributes: schema.attributes
      .filter((field) => isOnWire(field) && field.name !== 'meta')
      .map(({ wireKey, declared }) => ({ key: wireKey, blank: blankOf(declared) })),
    relationships: schema.relationships.filter(isOnWire).map(relationshipOf),
  };
}

function relationshipOf(field: RelationshipField): Relationship {
  const named = field.declared.inverse;
  const inverse = field.targetSchemas.map((target) => named && target.fields.get(named)).find(Boolean);

  return {
    key: field.wireKey,
    target: targetOf(field),
    isMany: field.kind === 'hasMany',
    inverse: inverse ? inverse.wireKey : named && dasherized(named),
  };
}

function targetOf(field: RelationshipField): string {
  return [...new Set(field.targetSchemas.map((target) => target.wireType))].join(' or ');
}

function isUnion(target: string): boolean {
  return target.includes(' or ');
}

function blankOf({ default: given, valueKind, transform }: DeclaredAttribute): unknown {
  // A computed default, such as the present time, stays with the client.
  const isShared = typeof given !== 'function' || valueKind === 'list' || valueKind === 'json';
  const value: unknown = typeof given === 'function' && isShared ? given() : given;

  if (value == null || !isShared) return valueKind === 'boolean' ? false : null;
  return transform.serialize(value) ?? null;
}
