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

/** The key of a record's node. Only the store looks there. */
export const NODE = Symbol('node');

/** A record as far as it needs no server: its identity, its states and its edits. */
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

  /** Empty until a new record has been saved. */
  get id(): string {
    this[NODE].observe('#presence');
    return this[NODE].id;
  }

  /** Unique among all records and unchanged by the first save: a key for lists that hold new records. */
  get clientId(): string {
    return (this.#clientId ??= this[NODE].cache.nextClientId());
  }

  /** The type's name, with its folder if it is a light copy. */
  get modelName(): string {
    return this.recordSchema.name;
  }

  get recordSchema(): RecordSchema {
    return this[NODE].schema;
  }

  /** Whether it is of this type, of a subtype, or a member of this abstract type. */
  isA<Name extends RecordName>(type: Name): this is RecordOf<Name> {
    return this.recordSchema.kinds.includes(type);
  }

  /** Server-computed values. Every response's are merged over those held, and none are sent back. */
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

  /** Marked for deletion, or destroyed. */
  get isDeleted(): boolean {
    return this.#status.isDeleted;
  }

  /** No longer in the store: destroyed, unloaded, or rolled back while new. Its values stay readable. */
  get isDestroyed(): boolean {
    return this.#status.fate !== undefined;
  }

  /** New, marked for deletion, or with an edited attribute. */
  get hasDirtyAttributes(): boolean {
    if (this.isDestroyed) return false;
    return this.isNew || this.isDeleted || Object.keys(this.changedAttributes()).length > 0;
  }

  /** The edited attributes, each with the server's value and the edit. */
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

  /** The relationships edited from this side. Order does not count. */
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

  /** Whether the server has sent the field, or it was set. Tells an empty relationship from an unknown one. */
  hasReceived<Fields>(this: StoreRecord & WithFields<Fields>, name: DeclaredName<Fields>): boolean {
    const node = this[NODE];
    const field = this.#field(name);
    node.observe(field);
    return field.kind === 'attribute' ? node.rawValue(field) !== undefined : isReceived(node.link(field));
  }

  /** Drops every edit, revives a record marked for deletion, and discards a new one. */
  rollback(): void {
    this[NODE].cache.rollback(this[NODE]);
  }

  rollbackField<Fields>(this: StoreRecord & WithFields<Fields>, name: DeclaredName<Fields>): void {
    this[NODE].cache.rollback(this[NODE], this.#field(name));
  }

  /** Marks it for deletion, which the next save carries out. */
  deleteRecord(): void {
    runInAction(() => {
      this[NODE].isDeleted = true;
      this[NODE].notify('#status');
    });
  }

  /** Takes back `deleteRecord`, and keeps the edits. */
  undelete(): void {
    runInAction(() => {
      this[NODE].isDeleted = false;
      this[NODE].notify('#status');
    });
  }

  /** Takes it out of the store without telling the server. */
  unloadRecord(): void {
    this[NODE].cache.unload(this[NODE]);
  }

  /** A record in a log or a failed assertion is named, rather than followed into the whole store. */
  toJSON(): string {
    return `${this.modelName} ${this.id || this.clientId}`;
  }

  /** Keeps tools that clone plain objects from cloning a record. */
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
