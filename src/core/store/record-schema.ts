import { lazy } from '@core/reactive/lazy';
import type { Declaration, RecordClass } from './declaration';
import type { Attribute, BelongsTo, DeclaredFields, HasMany } from './fields';
import { dasherized, wireTypeOf } from './names';
import type { RecordCatalog } from './record-catalog';
import { RelationshipField } from './relationship-field';

export interface AttributeField {
  readonly kind: 'attribute';
  readonly name: string;
  readonly wireKey: string;
  /** The field's place in a record's array of values. */
  readonly slot: number;
  readonly declared: Attribute;
}

export type Field = AttributeField | RelationshipField;

/** With more properties, JavaScript engines use a hash table, which is slow to copy. */
const MAX_BLANK_ATTRIBUTES = 120;

interface Member {
  declared: Attribute | BelongsTo | HasMany;
  folder: string | undefined;
}

/** A record type at run time: its names, its related types, and its fields in the order of declaration. */
export class RecordSchema {
  readonly folder: string | undefined;
  readonly resource: string;
  /** The resource's name in requests and responses: "job-sites". */
  readonly wireType: string;
  readonly options: Partial<Declaration>;
  /** The type that this is a subtype of. Undefined for a light copy that only takes the fields of another type. */
  readonly base: RecordSchema | undefined;
  /** All type names that its records answer to: its own, those of its bases, and the abstract ones. */
  readonly kinds: readonly string[];
  /** The base types that the server has resources of, nearest first. Their records have the same ids as this type's. */
  readonly ancestors: readonly RecordSchema[];
  readonly keepsFirstType: boolean;
  readonly isInquiry: boolean;

  readonly fields = new Map<string, Field>();
  readonly attributes: AttributeField[] = [];
  readonly relationships: RelationshipField[] = [];

  /** Without a class, this stands in for a type that the client does not know yet. */
  constructor(
    readonly name: string,
    readonly Class: RecordClass | undefined,
    catalog: RecordCatalog,
  ) {
    const declaration = Class?.declaration;
    this.options = declaration ?? {};
    this.folder = declaration?.folder;
    this.resource = declaration?.resource ?? name.slice(name.lastIndexOf('.') + 1);
    this.wireType = wireTypeOf(this.resource);

    const parent = declaration?.extends && catalog.schemaOfClass(declaration.extends);
    const mixins = (declaration?.is ?? []).map((mixin) => catalog.schemaOrStandIn(mixin));
    const isSubtype = parent?.folder === this.folder && (!declaration?.resource || parent?.isAbstract);

    const base = (this.base = isSubtype ? parent : undefined);
    this.kinds = [...new Set([name, ...(base?.kinds ?? []), ...mixins.flatMap((mixin) => mixin.kinds)])];
    this.ancestors = base ? [base, ...base.ancestors].filter((schema) => !schema.isAbstract) : [];
    this.keepsFirstType = declaration?.keepsFirstType ?? base?.keepsFirstType ?? false;
    this.isInquiry = declaration?.isInquiry ?? base?.isInquiry ?? false;

    if (declaration) this.#addFields(declaration, parent ? [parent, ...mixins] : mixins, catalog);
  }

  get isDeclared(): boolean {
    return this.Class !== undefined;
  }

  get isAbstract(): boolean {
    return this.options.abstract ?? false;
  }

  /** Whether this is a light copy, or another partial version of a full type. */
  get isCopy(): boolean {
    return this.name !== this.resource;
  }

  /** Every attribute as `undefined`. New records copy it, which is much faster than adding one key after another. */
  @lazy get blankAttributes(): Readonly<Record<string, undefined>> {
    const names =
      this.attributes.length > MAX_BLANK_ATTRIBUTES ? [] : this.attributes.map(({ name }) => name);
    return Object.fromEntries(names.map((name) => [name, undefined]));
  }

  relationship(name: string): RelationshipField {
    const field = this.fields.get(name);
    if (!field || field.kind === 'attribute') throw new Error(`${this.name} has no relationship "${name}"`);
    return field;
  }

  #addFields(declaration: Declaration, lenders: RecordSchema[], catalog: RecordCatalog): void {
    const members = new Map<string, Member>();

    for (const field of lenders.flatMap((lender) => [...lender.fields.values()])) {
      const folder = field.kind === 'attribute' ? undefined : field.folder;
      members.set(field.name, { declared: field.declared, folder });
    }
    for (const [name, declared] of Object.entries({
      ...this.#picked(declaration, catalog),
      ...declaration.fields,
    })) {
      if (declared.kind !== 'meta') members.set(name, { declared, folder: this.folder });
    }

    for (const [name, { declared, folder }] of members) {
      const slot = this.fields.size;

      if (declared.kind === 'attribute') {
        const field = {
          kind: declared.kind,
          name,
          wireKey: declared.key ?? dasherized(name),
          slot,
          declared,
        };
        this.attributes.push(field);
        this.fields.set(name, field);
      } else {
        const wireKey = declared.key ?? declaration.relationshipKeys[name] ?? dasherized(name);
        const field = new RelationshipField(declared, { name, wireKey, slot, owner: this, folder }, catalog);
        this.relationships.push(field);
        this.fields.set(name, field);
      }
    }
  }

  #picked({ picks }: Declaration, catalog: RecordCatalog): DeclaredFields {
    if (picks.length === 0) return {};

    const full = catalog.schema(this.name.slice(this.name.lastIndexOf('.') + 1));
    const picked = picks.flatMap((name) => full.fields.get(name) ?? []);
    return Object.fromEntries(picked.map((field) => [field.name, field.declared]));
  }
}
