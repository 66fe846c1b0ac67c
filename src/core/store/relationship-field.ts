import type { BelongsTo, HasMany } from './fields';
import type { RecordCatalog } from './record-catalog';
import type { RecordSchema } from './record-schema';

interface Placement {
  name: string;
  wireKey: string;
  slot: number;
  owner: RecordSchema;
  /** The folder of light copies in which the field was declared. */
  folder: string | undefined;
}

/** A relationship of one record type, with its targets and inverses resolved on first use. */
export class RelationshipField {
  readonly kind: 'belongsTo' | 'hasMany';
  readonly name: string;
  readonly wireKey: string;
  readonly slot: number;
  readonly owner: RecordSchema;
  readonly folder: string | undefined;
  /** The declared targets' type names; in a folder of light copies, its copies. */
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

  /** The record type under which this relationship holds a resource of a wire (or singular) type. */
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

  /** The relationship of `other` that is kept in step with this one. Either side may name the pair. */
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
