import type { RecordClass } from './declaration';
import type { RecordCatalog } from './record-catalog';
import type { RecordNode } from './record-node';
import type { Field, RecordSchema } from './record-schema';
import {
  readRelated,
  relatedId,
  relatedModelName,
  setRelated,
  setRelatedId,
  setRelatedModelName,
} from './related';
import type { RelationshipField } from './relationship-field';
import { NODE, StoreRecord } from './store-record';

/** Gives a record class a property for each field, and the members of its abstract types. */
export function installAccessors(Class: RecordClass, schema: RecordSchema, catalog: RecordCatalog): void {
  const { prototype, extends: Parent, is = [] } = Class.declaration;
  const inherited = Parent && catalog.schemaOfClass(Parent).fields;

  for (const mixin of is) {
    if (catalog.has(mixin)) borrowMembers(prototype, catalog.schema(mixin).Class?.prototype);
  }

  for (const field of schema.fields.values()) {
    if (inherited?.get(field.name)?.declared === field.declared) continue;

    const { alias } = field.declared;
    for (const [name, accessor] of Object.entries(accessorsOf(field))) {
      for (const each of alias ? [name, name.replace(field.name, alias)] : [name]) {
        const isTaken = each !== field.name && schema.fields.has(each);
        if (!isTaken && !Object.hasOwn(prototype, each)) Object.defineProperty(prototype, each, accessor);
      }
    }
  }
}

function borrowMembers(prototype: object, lender: unknown): void {
  if (!(lender instanceof StoreRecord)) return;

  for (const [name, member] of Object.entries(Object.getOwnPropertyDescriptors(lender))) {
    if (!(name in prototype)) Object.defineProperty(prototype, name, member);
  }
  borrowMembers(prototype, Object.getPrototypeOf(lender));
}

// Each accessor looks up its field by name when it is called. Subtypes and other catalogs have fields of their own.
function accessorsOf({ name, kind, declared }: Field): Record<string, PropertyDescriptor> {
  if (kind === 'attribute') {
    return {
      [name]: {
        get(this: StoreRecord) {
          return this[NODE].read(name);
        },
        set(this: StoreRecord, value: unknown) {
          this[NODE].write(name, value);
        },
      },
    };
  }

  const accessor = <Value>(
    read: (node: RecordNode, field: RelationshipField) => unknown,
    write: (node: RecordNode, field: RelationshipField, value: Value) => void,
  ): PropertyDescriptor => ({
    get(this: StoreRecord) {
      return read(this[NODE], this[NODE].schema.relationship(name));
    },
    set(this: StoreRecord, value: Value) {
      write(this[NODE], this[NODE].schema.relationship(name), value);
    },
  });

  const accessors = { [name]: accessor(readRelated, setRelated) };
  if (declared.kind === 'belongsTo') {
    accessors[`${name}Id`] = accessor(relatedId, setRelatedId);
    if (declared.polymorphic) accessors[`${name}ModelName`] = accessor(relatedModelName, setRelatedModelName);
  }
  return accessors;
}
