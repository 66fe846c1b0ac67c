import type { App, ServiceClass } from '@core/services/app';
import { runInAction } from 'mobx';
import type { DeclaredName, WithFields } from './field-names';
import { isSameJson } from './is-same-json';
import { holds, isReceived, nodesOf } from './links';
import type { RecordNode } from './record-node';
import type { Field, RecordSchema } from './record-schema';
import type { RecordName, RecordOf } from './record-types';
import type { RelationshipField } from './relationship-field';
import type { Meta } from './resource-data';

/** The key under which a record keeps its node. Only the store uses it. */
export const NODE = Symbol('node');

/** The part of a record that works without a server: its identity, state and edits. */
export class StoreRecord {
  #node: RecordNode;
  #clientId: string | undefined;

  constructor(node: RecordNode) {
    this.#node = node;
  }

  get [NODE](): RecordNode {
    return this.#node;
  }

  set [NODE](node: RecordNode) {
    this.#node = node;
  }

  get app(): App {
    return this[NODE].cache.app;
  }

  use<T extends object>(Class: ServiceClass<T>): T {
    return this.app.use(Class);
  }

  /** Empty for a new record that was not saved yet. */
  get id(): string {
    this[NODE].observe('#presence');
    return this[NODE].id;
  }

  /**
   * Identifies a record from its creation on, and stays the same after the first save. Use it as the
   * key in lists with new records.
   */
  get clientId(): string {
    return (this.#clientId ??= this[NODE].cache.nextClientId());
  }

  /** The type's name. For a light copy, it includes the folder: "plan-list.job-site". */
  get modelName(): string {
    return this.recordSchema.name;
  }

  /** The name of the full type: "job-site" for the light copy "plan-list.job-site". */
  get fullModelName(): RecordName {
    return this.recordSchema.resource as RecordName;
  }

  get recordSchema(): RecordSchema {
    return this[NODE].schema;
  }

  /** Whether the record has this type. Its base types and abstract types count, too. */
  isA<Name extends RecordName>(type: Name): this is RecordOf<Name> {
    return this.recordSchema.kinds.includes(type);
  }

  /** Values that the server computes. Each response adds to them, and a save never sends them. */
  get meta(): Meta {
    this[NODE].observe('#meta');
    return this[NODE].meta;
  }

  mergeMeta(meta: Meta): void {
    this[NODE].mergeMeta(meta);
  }

  get isNew(): boolean {
    return !this.id;
  }

  get isLoading(): boolean {
    return this.#status.loadsUnderWay > 0;
  }

  get isSaving(): boolean {
    return this.#status.savesUnderWay > 0;
  }

  /** Whether the record is marked for deletion, or was deleted. */
  get isDeleted(): boolean {
    return this.#status.isDeleted;
  }

  /**
   * Whether the record has left the store: it was deleted or unloaded, or it was new and rolled back. Its values stay readable.
   */
  get isDestroyed(): boolean {
    return this.#status.fate !== undefined;
  }

  /** Whether the record is new, is marked for deletion, or has an edited attribute. */
  get hasDirtyAttributes(): boolean {
    if (this.isDestroyed) return false;
    return this.isNew || this.isDeleted || Object.keys(this.changedAttributes()).length > 0;
  }

  /** Returns the edited attributes, each with the server's value and the user's. */
  changedAttributes(): Record<string, [saved: unknown, edited: unknown]> {
    const node = this[NODE];
    node.observe('#edits');

    const edited = node.schema.attributes.filter((field) => node.edits?.has(field.name));
    const changes = edited.map((field): [string, [unknown, unknown]] => [
      field.name,
      [node.savedValue(field), node.read(field.name)],
    ]);
    return Object.fromEntries(changes.filter(([, values]) => !isSameJson(...values)));
  }

  /** Returns the names of the relationships that were edited in this record. A new order alone is not an edit. */
  changedRelationships(): string[] {
    const node = this[NODE];
    node.observe('#edits');

    const isChanged = (field: RelationshipField) => {
      node.observe(field);
      const nodes = nodesOf(node.link(field));
      const saved = node.savedLink(field);
      return nodes.length !== nodesOf(saved).length || nodes.some((other) => !holds(saved, other));
    };
    return node.schema.relationships
      .filter((field) => node.cache.linkEdits.has(node, field) && isChanged(field))
      .map(({ name }) => name);
  }

  /** Whether the field was loaded or set. This tells an empty relationship from one that is not loaded. */
  hasReceived<Fields>(this: StoreRecord & WithFields<Fields>, name: DeclaredName<Fields>): boolean {
    const node = this[NODE];
    const field = this.#field(name);
    node.observe(field);
    return field.kind === 'attribute' ? node.rawValue(field) !== undefined : isReceived(node.link(field));
  }

  /** Drops all edits. A record that was marked for deletion stays, and a new record is removed. */
  rollback(): void {
    this[NODE].cache.rollback(this[NODE]);
  }

  rollbackField<Fields>(this: StoreRecord & WithFields<Fields>, name: DeclaredName<Fields>): void {
    this[NODE].cache.rollback(this[NODE], this.#field(name));
  }

  /** Marks the record for deletion. The next save deletes it. */
  deleteRecord(): void {
    runInAction(() => {
      this[NODE].isDeleted = true;
      this[NODE].notify('#status');
    });
  }

  /** Undoes `deleteRecord`, and keeps the edits. */
  undelete(): void {
    runInAction(() => {
      this[NODE].isDeleted = false;
      this[NODE].notify('#status');
    });
  }

  /** Removes the record from the store without telling the server. */
  unloadRecord(): void {
    this[NODE].cache.unload(this[NODE]);
  }

  /** Logs and failed tests show the record's name. Otherwise they would print the whole store. */
  toJSON(): string {
    return `${this.modelName} ${this.id || this.clientId}`;
  }

  /** Prevents tools that clone plain objects from cloning a record. */
  get [Symbol.toStringTag](): string {
    return 'Record';
  }

  get #status(): RecordNode {
    this[NODE].observe('#status');
    return this[NODE];
  }

  #field(name: string): Field {
    const field = this.recordSchema.fields.get(name);
    if (!field) throw new Error(`${this.modelName} has no field "${name}"`);
    return field;
  }
}
