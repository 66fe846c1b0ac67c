import { isRecordClass, type RecordClass } from './declaration';
import { installAccessors } from './install-accessors';
import { singularOf, wireTypeOf } from './names';
import { RecordSchema } from './record-schema';

/** The record types that are known, by name. A type's schema is worked out when it is first asked for. */
export class RecordCatalog {
  readonly #classes = new Map<string, RecordClass>();
  readonly #schemas = new Map<string, RecordSchema>();
  readonly #standIns = new Map<string, RecordSchema>();
  readonly #resources = new Map<string, string>();

  constructor(classes: Iterable<unknown> = []) {
    this.register(classes);
  }

  /** Takes the record classes among `exports` and passes over everything else. */
  register(exports: Iterable<unknown>): void {
    for (const Class of exports) {
      if (!isRecordClass(Class)) continue;

      const { name, resource = name.slice(name.lastIndexOf('.') + 1) } = Class.declaration;
      if ((this.#classes.get(name) ?? Class) !== Class) throw new Error(`"${name}" is declared twice`);
      this.#classes.set(name, Class);
      this.#resources.set(wireTypeOf(resource), resource).set(resource, resource);
    }
  }

  has(name: string): boolean {
    return this.#classes.has(name);
  }

  get schemas(): RecordSchema[] {
    return [...this.#classes.keys()].map((name) => this.schema(name));
  }

  schema(name: string): RecordSchema {
    let schema = this.#schemas.get(name);
    if (schema) return schema;

    const Class = this.#classes.get(name);
    if (!Class) throw new Error(`There is no record type "${name}"`);

    schema = new RecordSchema(name, Class, this);
    installAccessors(Class, schema, this);
    this.#schemas.set(name, schema);
    return schema;
  }

  schemaOfClass(Class: RecordClass): RecordSchema {
    this.register([Class]);
    return this.schema(Class.declaration.name);
  }

  /** A link to a type that is not known keeps its id all the same; the type may be on its way. */
  schemaOrStandIn(name: string): RecordSchema {
    const known = this.#schemas.get(name);
    if (known) return known;
    if (this.has(name)) return this.schema(name);

    let standIn = this.#standIns.get(name);
    if (!standIn) this.#standIns.set(name, (standIn = new RecordSchema(name, undefined, this)));
    return standIn;
  }

  /** "job-sites" as `job-site`. */
  resourceOf(wireType: string): string {
    return this.#resources.get(wireType) ?? singularOf(wireType);
  }

  /** The other types in use under which the same resource may be held: its copies, its full type, and those of its bases and subtypes. */
  twinsOf(schema: RecordSchema): RecordSchema[] {
    const isWithin = (a: RecordSchema, b: RecordSchema) =>
      a.resource === b.resource ||
      this.schemaOrStandIn(a.resource).ancestors.some(({ name }) => name === b.resource);

    return [...this.#schemas.values()].filter(
      (other) =>
        other !== schema && !other.isAbstract && (isWithin(schema, other) || isWithin(other, schema)),
    );
  }

  /** The folder's copy of a resource, or of its nearest base; else the full type. */
  copyIn(folder: string | undefined, resource: string): RecordSchema {
    const full = this.schemaOrStandIn(resource);
    if (!folder) return full;

    const copied = [full, ...full.ancestors].find(({ name }) => this.has(`${folder}.${name}`));
    return copied ? this.schema(`${folder}.${copied.name}`) : full;
  }
}
