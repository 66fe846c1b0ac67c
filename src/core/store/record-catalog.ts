import { isRecordClass, type RecordClass } from './declaration';
import { installAccessors } from './install-accessors';
import { singularOf, wireTypeOf } from './names';
import { RecordSchema } from './record-schema';

/** All record types by name. A type's schema is built at its first use. */
export class RecordCatalog {
  readonly #classes = new Map<string, RecordClass>();
  readonly #schemas = new Map<string, RecordSchema>();
  readonly #standIns = new Map<string, RecordSchema>();
  readonly #resources = new Map<string, string>();

  constructor(classes: Iterable<unknown> = []) {
    this.register(classes);
  }

  /** Registers the record classes among `exports`, and ignores everything else. */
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

  /** Returns a stand-in for an unknown type, so that links to it keep their ids. The type may be registered later. */
  schemaOrStandIn(name: string): RecordSchema {
    const known = this.#schemas.get(name);
    if (known) return known;
    if (this.has(name)) return this.schema(name);

    let standIn = this.#standIns.get(name);
    if (!standIn) this.#standIns.set(name, (standIn = new RecordSchema(name, undefined, this)));
    return standIn;
  }

  /** "job-sites" becomes `job-site`. */
  resourceOf(wireType: string): string {
    return this.#resources.get(wireType) ?? singularOf(wireType);
  }

  /** Returns the other types that can hold the same resource: its copies, its full type, and those of its bases and subtypes. */
  twinsOf(schema: RecordSchema): RecordSchema[] {
    const isWithin = (a: RecordSchema, b: RecordSchema) =>
      a.resource === b.resource ||
      this.schemaOrStandIn(a.resource).ancestors.some(({ name }) => name === b.resource);

    return [...this.#schemas.values()].filter(
      (other) =>
        other !== schema && !other.isAbstract && (isWithin(schema, other) || isWithin(other, schema)),
    );
  }

  /** Returns the folder's light copy of a resource or of its nearest base. If there is none, returns the full type. */
  copyIn(folder: string | undefined, resource: string): RecordSchema {
    const full = this.schemaOrStandIn(resource);
    if (!folder) return full;

    const copied = [full, ...full.ancestors].find(({ name }) => this.has(`${folder}.${name}`));
    return copied ? this.schema(`${folder}.${copied.name}`) : full;
  }
}
