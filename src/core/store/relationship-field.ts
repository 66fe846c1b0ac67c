import type { BelongsTo, HasMany } from './fields';
import type { RecordCatalog } from './record-catalog';
import type { RecordSchema } from './record-schema';

interface Placement {
  name: string;
  wireKey: string;
  slot: number;
  owner: RecordSchema;
  /** The folder of light copies that declares this field. */
  folder: string | undefined;
}

/** A relationship of one record type. Its targets and inverses are looked up at their first use. */
export class RelationshipField {
  readonly kind: 'belongsTo' | 'hasMany';
  readonly name: string;
  readonly wireKey: string;
  readonly slot: number;
  readonly owner: RecordSchema;
  readonly folder: string | undefined;
  /** The type names of the targets. In a folder of light copies, these are that folder's copies. */
  readonly targets: readonly string[];

  readonly #catalog: RecordCatalog;
  readonly #inverses = new Map<RecordSchema, RelationshipField | null>();
  readonly #relatedSchemas = new Map<string, RecordSchema>();

  constructor(
    readonly declared: BelongsTo | HasMany,
    placement: Placement,
    catalog: RecordCatalog,
  ) {
    this.kind = declared.kind;
    this.name = placement.name;
    this.wireKey = placement.wireKey;
    this.slot = placement.slot;
    this.owner = placement.owner;
    this.folder = placement.folder;
    this.#catalog = catalog;
    this.targets = declared.targets.map((target) =>
      this.folder && catalog.has(`${this.folder}.${target}`) ? `${this.folder}.${target}` : target,
    );
  }

  get targetSchemas(): RecordSchema[] {
    return this.targets.map((target) => this.#catalog.schemaOrStandIn(target));
  }

  /** Returns the type under which this relationship stores a resource. `wireType` may be plural or singular. */
  relatedSchema(wireType: string): RecordSchema {
    let schema = this.#relatedSchemas.get(wireType);
    if (schema) return schema;

    const resource = this.#catalog.resourceOf(wireType);
    schema =
      this.targetSchemas.find((target) => target.resource === resource) ??
      this.#catalog.copyIn(this.folder, resource);
    if (schema.isDeclared) this.#relatedSchemas.set(wireType, schema);
    return schema;
  }

  /** Returns the relationship of `other` that points back at this one. Either side may declare the pair. */
  inverseOn(other: RecordSchema): RelationshipField | null {
    let inverse = this.#inverses.get(other);
    if (inverse === undefined) {
      const candidate = this.#counterpartOn(other);
      inverse = candidate && candidate.#counterpartOn(this.owner) === this ? candidate : null;
      this.#inverses.set(other, inverse);
    }
    return inverse;
  }

  #counterpartOn(other: RecordSchema): RelationshipField | undefined {
    if (!this.#accepts(other)) return undefined;

    const { inverse } = this.declared;
    return other.relationships.find(
      (field) =>
        (inverse ? field.name === inverse : field.declared.inverse === this.name) &&
        field.#accepts(this.owner),
    );
  }

  #accepts(schema: RecordSchema): boolean {
    return this.targets.some((target) => schema.kinds.includes(target));
  }
}
