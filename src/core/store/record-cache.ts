import type { App } from '@core/services/app';
import { runInAction } from 'mobx';
import { catchUpWithSaves } from './catch-up-with-saves';
import { type Departure, departuresFrom } from './departure';
import { IdentityMap } from './identity-map';
import { LinkEdits } from './link-edits';
import { holds, isReceived, Members, nodesOf, savedLayer, setMany, setOne } from './links';
import { ObservableList } from './observable-list';
import type { RecordCatalog } from './record-catalog';
import { RecordNode } from './record-node';
import type { Field, RecordSchema } from './record-schema';
import type { RelationshipField } from './relationship-field';
import type { Reference, ResourceData } from './resource-data';
import { ShownValues } from './shown-values';
import { NODE, type StoreRecord } from './store-record';
import { type SentRequest, WriteHistory } from './write-history';

/** The records that an application has loaded or created, and the links between them. It never sends requests. */
export class RecordCache {
  readonly linkEdits = new LinkEdits();
  readonly history = new WriteHistory();
  readonly shown = new ShownValues();

  /** Called with the records that a new response no longer lists for their owner. */
  onDepartures: ((departures: readonly Departure[]) => void) | undefined;

  readonly #identities = new IdentityMap();
  readonly #lists = new Map<string, ObservableList<StoreRecord>>();
  #clientIds = 0;

  constructor(
    readonly app: App,
    readonly catalog: RecordCatalog,
    /** Called when a view reads a relationship, so that missing records are fetched. */
    readonly onDemand: (node: RecordNode, field: RelationshipField) => void,
  ) {}

  nextClientId(): string {
    return `record-${++this.#clientIds}`;
  }

  peek(type: string, id: string): StoreRecord | undefined {
    const node = this.#identities.get(this.catalog.schemaOrStandIn(type), id);

    if (!node?.record || !node.schema.kinds.includes(type)) {
      // The list changes when the record arrives. Observing it redraws the reader then.
      this.peekAll(type);
      return undefined;
    }

    node.observe('#presence');
    return node.record;
  }

  peekAll(type: string): readonly StoreRecord[] {
    return this.#list(type).items;
  }

  get records(): StoreRecord[] {
    return [...this.#lists.values()].flatMap(({ items }) => items);
  }

  /** Returns the type of the record with this id. If it was first loaded as a subtype, it keeps that type. */
  heldSchema(schema: RecordSchema, id: string): RecordSchema {
    const node = this.#identities.get(schema, id);
    return node && this.#keepsType(node, schema) ? node.schema : schema;
  }

  /** Returns the node of a resource, whether it is loaded or not. */
  reference(schema: RecordSchema, id: string): RecordNode {
    let node = this.#identities.get(schema, id);

    if (!node) this.#identities.add((node = new RecordNode(this, schema, id)));
    else if (!this.#keepsType(node, schema)) this.#retype(node, schema);
    return node;
  }

  /** Returns the other nodes of the same resource: its full record and its light copies, whether they are loaded or not. */
  twinsOf(node: RecordNode): RecordNode[] {
    const nodes = this.catalog
      .twinsOf(node.schema)
      .flatMap((schema) => this.#identities.get(schema, node.id) ?? []);

    return [...new Set(nodes)].filter((twin) => twin !== node);
  }

  /** The ids of a type's resource that the client has seen, also if only a link names them. */
  knownIds(schema: RecordSchema): ReadonlySet<string> {
    return new Set([schema, ...this.catalog.twinsOf(schema)].flatMap((twin) => this.#identities.idsOf(twin)));
  }

  /** Whether a record of this type, or a copy of it, has been saved or deleted since `moment`. */
  wasSavedSince(schema: RecordSchema, moment: number): boolean {
    return [schema, ...this.catalog.twinsOf(schema)].some((twin) => this.history.wasSavedSince(twin, moment));
  }

  isCurrent(node: RecordNode): boolean {
    return this.#identities.get(node.schema, node.id) === node;
  }

  /**
   * Returns the node that a link to this record should use. If the record was unloaded, that is a new
   * node. Undefined if it was deleted.
   */
  nodeToLink(node: RecordNode): RecordNode | undefined {
    if (!node.fate) return node;
    return node.fate === 'unloaded' && node.id ? this.reference(node.schema, node.id) : undefined;
  }

  create(schema: RecordSchema): StoreRecord {
    const node = new RecordNode(this, schema, '');
    for (const field of schema.attributes) node.saved[field.slot] = node.savedValue(field);
    return this.#instantiate(node);
  }

  /**
   * Merges resources into the server's values. Values that a newer request has set are kept. Returns the records in the same
   * order, with `undefined` for those that were skipped.
   */
  push(resources: readonly ResourceData[], request?: SentRequest): (StoreRecord | undefined)[] {
    const later = this.history.since(request);
    const notes = this.history.notesFor(request);
    const departures: Departure[] = [];
    const arrived = new Set<RecordNode>();

    const records = runInAction(() => {
      const nodes = resources.map((resource) => {
        if (!this.catalog.has(resource.type) || !later.isAlive(resource)) return undefined;

        const node = this.reference(this.catalog.schema(resource.type), resource.id);
        if (!node.record) {
          this.#instantiate(node);
          arrived.add(node);
        }
        notes?.take(node, resource);
        node.merge(later.upToDate(node, resource));
        return node;
      });

      // Links are merged last, because only then does every resource of the response have its final type.
      later.keepingLinks(() => {
        resources.forEach((resource, index) => {
          const node = nodes[index];
          if (node) departures.push(...this.#mergeLinks(node, later.upToDate(node, resource), later.isAlive));
        });
      });

      notes?.finish();
      catchUpWithSaves(arrived, later);
      this.linkEdits.replay();
      return nodes.map((node) => node?.record);
    });

    if (departures.length > 0) this.onDepartures?.(departures);
    return records;
  }

  /**
   * Merges the response to a relationship's own link. A part of the list is added to the members that are already loaded. One
   * page does not make the list count as loaded.
   */
  pushRelated(
    node: RecordNode,
    field: RelationshipField,
    records: readonly StoreRecord[],
    { request, part }: { request?: SentRequest; part?: 'page' | 'filtered' },
  ): void {
    if (node.fate) return;
    const nodes = records.flatMap((record) => this.nodeToLink(record[NODE]) ?? []);
    const departures = part ? [] : departuresFrom(node, field, nodes);

    runInAction(() => {
      const held = node.savedLink(field);

      this.history.since(request).keepingLinks(() => {
        if (field.kind === 'belongsTo') return setOne(savedLayer, node, field, nodes[0] ?? null);

        setMany(savedLayer, node, field, part ? [...nodesOf(held), ...nodes] : nodes);
        if (part === 'page' && !isReceived(held)) savedLayer.open(node, field).isReceived = false;
      });
      if (!part) this.history.noteFields(node, [field], request);
      this.linkEdits.replay();
    });

    if (departures.length > 0) this.onDepartures?.(departures);
  }

  /** Gives a new record the id that the server chose. A poll may have loaded that resource already. */
  identify(node: RecordNode, id: string): void {
    const twin = this.#identities.get(node.schema, id);
    node.id = id;

    if (twin) {
      if (twin.record) this.#retire(twin, 'unloaded');
      this.#remove(twin, node);
    }
    this.#identities.add(node);
    node.notify('#presence');
  }

  /** Drops the edits of one field. Without a field, drops all edits, and the record is no longer marked for deletion. */
  rollback(node: RecordNode, only?: Field): void {
    runInAction(() => {
      for (const field of only ? [only] : node.schema.fields.values()) {
        if (field.kind === 'attribute') {
          node.dropEdit(field);
        } else {
          this.linkEdits.drop(node, field);
          if (node.pendingTypes?.delete(field.name)) node.notify(field);
        }
      }
      this.linkEdits.replay();

      if (only || node.fate) return;
      if (node.id) node.isDeleted = false;
      else this.unload(node);
      node.notify('#status');
    });
  }

  /**
   * Removes a record's values. Other records keep their links to it. A new record is removed completely, because it has no id.
   */
  unload(node: RecordNode): void {
    if (node.fate || !node.record) return;
    if (!node.id) return this.destroy(node);

    runInAction(() => {
      this.#retire(node, 'unloaded');
      node.wasUnloaded = true;
      this.linkEdits.drop(node);
      this.linkEdits.replay();
    });
  }

  /** Call this when the resource no longer exists. It is removed from all links. */
  destroy(node: RecordNode): void {
    runInAction(() => {
      if (node.record) this.#retire(node, 'destroyed');
      if (node.id) this.history.noteDestroyed(node, this.catalog.twinsOf(node.schema));
      this.#remove(node, undefined);
      this.linkEdits.replay();
    });
  }

  #keepsType(node: RecordNode, arriving: RecordSchema): boolean {
    return node.schema === arriving || node.record !== undefined || node.schema.ancestors.includes(arriving);
  }

  #retype(node: RecordNode, schema: RecordSchema): void {
    const { saved, schema: previous } = node;
    this.#identities.delete(node);
    node.schema = schema;
    node.saved = [];
    this.#identities.add(node);

    for (const { name, slot, kind } of previous.relationships) {
      const field = schema.fields.get(name);
      if (field?.kind === kind) node.saved[field.slot] = saved[slot];
    }
    node.notify('#presence');
  }

  #instantiate(node: RecordNode): StoreRecord {
    const { Class, kinds, name } = node.schema;
    if (!Class) throw new Error(`There is no record type "${name}"`);

    // Create it at its full size. An array that grows slot by slot ends up nearly twice as large.
    const saved = Array<unknown>(node.schema.fields.size);
    node.saved.forEach((value, slot) => (saved[slot] = value));
    node.saved = saved;

    const record = (node.record = new Class(node));
    for (const kind of kinds) this.#list(kind).add(record);
    node.notify('#presence');
    return record;
  }

  #mergeLinks(
    node: RecordNode,
    { relationships }: ResourceData,
    isAlive: (to: Reference) => boolean,
  ): Departure[] {
    const departures: Departure[] = [];

    for (const field of node.schema.relationships) {
      const data = relationships[field.name];
      if (data === undefined) continue;

      if (Array.isArray(data)) {
        const nodes: RecordNode[] = [];
        for (const to of data) if (isAlive(to)) nodes.push(this.#referenceTo(to));
        departures.push(...departuresFrom(node, field, nodes));
        setMany(savedLayer, node, field, nodes);
      } else if (field.kind === 'hasMany') {
        setMany(savedLayer, node, field, []);
      } else {
        setOne(savedLayer, node, field, data && isAlive(data) ? this.#referenceTo(data) : null);
      }
    }

    return departures;
  }

  #referenceTo({ type, id }: Reference): RecordNode {
    return this.reference(this.catalog.schemaOrStandIn(type), id);
  }

  /** Separates a record from its node. The record keeps a copy of its values, since views and messages still read them. */
  #retire(node: RecordNode, fate: 'unloaded' | 'destroyed'): void {
    const { record, schema } = node;
    if (!record) return;

    const lastState = new RecordNode(this, schema, node.id);
    Object.assign(lastState, { record, fate, meta: node.meta, isDeleted: fate === 'destroyed' });
    for (const field of schema.fields.values()) {
      if (field.kind === 'attribute') lastState.saved[field.slot] = node.rawValue(field);
      else if (field.kind === 'hasMany') lastState.saved[field.slot] = Members.copyOf(node.link(field));
      else lastState.saved[field.slot] = node.link(field);
    }

    record[NODE] = lastState;
    for (const kind of schema.kinds) this.#list(kind).delete(record);
    node.forgetValues();
    node.notifyAll();
  }

  /** Removes a node from every link, or replaces it with its successor. */
  #remove(gone: RecordNode, successor: RecordNode | undefined): void {
    this.linkEdits.replace(gone, successor);
    // A new record has no id, so the server's links cannot point at it.
    if (!gone.id) return;

    this.#identities.delete(gone);
    // A link without an inverse can only be found by searching all records. Removals are rare enough for that.
    for (const node of this.#identities) {
      for (const field of node.schema.relationships) {
        const link = node.savedLink(field);
        if (!holds(link, gone)) continue;

        const nodes = nodesOf(link).flatMap((other) => (other === gone ? (successor ?? []) : other));
        if (link instanceof Members) {
          const wasReceived = link.isReceived;
          setMany(savedLayer, node, field, nodes);
          savedLayer.open(node, field).isReceived = wasReceived;
        } else {
          setOne(savedLayer, node, field, successor ?? null);
        }
      }
    }
  }

  #list(type: string): ObservableList<StoreRecord> {
    let list = this.#lists.get(type);
    if (!list) this.#lists.set(type, (list = new ObservableList()));
    return list;
  }
}
