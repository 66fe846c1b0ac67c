import type { RecordCache } from '@core/store/record-cache';
import type { RecordSchema } from '@core/store/record-schema';
import type { RelationshipField } from '@core/store/relationship-field';
import type { Reference, ResourceData } from '@core/store/resource-data';
import type { Masking } from '../masking/masking';
import type { WireDocument, WireReference, WireResource } from '../server/document';
import { isReference, unreadableResponse } from '../server/read-response';
import type { LoadHooks } from './load-hooks';

/** Returns the record type for a resource of the response. */
export type Destination = (wireType: string) => RecordSchema;

export interface ConvertedResponse {
  /** The resources that the request asked for come first, and the included ones after them. */
  resources: ResourceData[];
  primaryCount: number;
}

const keyOf = (type: string, id: string) => `${type}|${id}`;

/** Converts one response into the store's form. It stores nothing, so a faulty response changes nothing. */
export class ResponseReader {
  readonly #resources: ResourceData[] = [];
  readonly #hooked: { resource: ResourceData; hooks: LoadHooks; isPrimary: boolean }[] = [];
  readonly #schemas = new Map<string, RecordSchema>();
  /** Light copies that relationships point at, although the response's resources become records of another type. */
  readonly #wantedCopies = new Map<string, { schema: RecordSchema; to: WireReference }>();

  constructor(
    private readonly cache: RecordCache,
    private readonly destination: Destination,
    private readonly masking: Masking,
  ) {}

  read({ data, included = [], meta }: WireDocument, primaryType?: RecordSchema): ConvertedResponse {
    const primaries = [data ?? []].flat();
    for (const resource of primaries)
      this.#convert(resource, primaryType ?? this.#schemaFor(resource.type), true);

    const primaryCount = this.#resources.length;
    const [single] = this.#resources;
    if (single && meta && !Array.isArray(data)) single.meta = { ...single.meta, ...meta };

    for (const resource of included) this.#convert(resource, this.#schemaFor(resource.type), false);
    this.#convertWantedCopies(included);
    this.#runAfterLoad();

    return { resources: this.#resources, primaryCount };
  }

  #schemaFor(wireType: string): RecordSchema {
    let schema = this.#schemas.get(wireType);
    if (!schema) this.#schemas.set(wireType, (schema = this.destination(wireType)));
    return schema;
  }

  #convert(wire: WireResource, arriving: RecordSchema, isPrimary: boolean): void {
    const id = String(wire.id);
    const schema = this.cache.heldSchema(arriving, id);
    const hooks = schema.Class as LoadHooks | undefined;
    if (!hooks) return;

    wire = this.masking.mask(wire);
    // Give the hook a copy. The same resource may be converted for a second type.
    if (hooks.beforeLoad) hooks.beforeLoad((wire = structuredClone(wire)), this.cache.app);

    const resource: ResourceData = {
      type: schema.name,
      id,
      attributes: { ...schema.blankAttributes },
      relationships: {},
      meta: wire.meta,
    };
    this.#readAttributes(wire, schema, resource);
    this.#readRelationships(wire, schema, resource);

    this.#resources.push(resource);
    if (hooks.afterLoad) this.#hooked.push({ resource, hooks, isPrimary });
  }

  #readAttributes({ attributes }: WireResource, schema: RecordSchema, resource: ResourceData): void {
    if (!attributes) return;

    for (const { name, wireKey, declared } of schema.attributes) {
      const value = attributes[wireKey];
      if (value === undefined || declared.clientOnly) continue;

      resource.attributes[name] = declared.transform.deserialize(value, this.cache.app);
    }
  }

  #readRelationships({ relationships }: WireResource, schema: RecordSchema, resource: ResourceData): void {
    if (!relationships) return;

    for (const field of schema.relationships) {
      const entry = relationships[field.wireKey];
      if (!entry || field.declared.clientOnly) continue;

      const link = entry.links?.related;
      if (link) (resource.links ??= {})[field.name] = typeof link === 'string' ? link : link.href;

      const { data } = entry;
      if (data === null) {
        resource.relationships[field.name] = null;
      } else if (data !== undefined) {
        if (Array.isArray(data) !== (field.kind === 'hasMany')) throw unreadableResponse();
        resource.relationships[field.name] = Array.isArray(data)
          ? data.map((to) => this.#reference(field, to))
          : this.#reference(field, data);
      }
    }
  }

  #reference(field: RelationshipField, to: WireReference): Reference {
    if (!isReference(to)) throw unreadableResponse();

    const id = String(to.id);
    const schema = field.relatedSchema(to.type);
    if (schema.isCopy && schema !== this.#schemaFor(to.type)) {
      this.#wantedCopies.set(keyOf(schema.name, id), { schema, to });
    }
    return { type: schema.name, id };
  }

  #convertWantedCopies(included: WireResource[]): void {
    if (this.#wantedCopies.size === 0) return;

    const byKey = new Map(included.map((resource) => [keyOf(resource.type, resource.id), resource]));
    // The map grows during this loop, because these copies may point at further ones.
    for (const { schema, to } of this.#wantedCopies.values()) {
      const resource = byKey.get(keyOf(to.type, to.id));
      if (resource) this.#convert(resource, schema, false);
    }
  }

  #runAfterLoad(): void {
    let byKey: Map<string, ResourceData> | undefined;

    const find = (to: Reference | Reference[] | null | undefined) => {
      byKey ??= new Map(this.#resources.map((resource) => [keyOf(resource.type, resource.id), resource]));
      return to && !Array.isArray(to) ? byKey.get(keyOf(to.type, to.id)) : undefined;
    };
    const add = (resource: ResourceData) => {
      this.#resources.push(resource);
    };

    for (const { resource, hooks, isPrimary } of this.#hooked) {
      hooks.afterLoad?.(resource, { app: this.cache.app, isPrimary, find, add });
    }
  }
}
