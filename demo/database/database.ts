import type { ResourceType } from '../schema/resource-type';
import type { Schema } from '../schema/schema';
import type { Calendar } from './calendar';
import { byId } from './links';
import type { Row, RowHost, Values } from './row';
import { StoredRow } from './stored-row';
import { handlesIn } from './table';
import { Tables } from './tables';

export class Database implements RowHost {
  readonly #rowsByHandle = new Map<string, Row>();
  /** The same rows by id, because building a handle for each read would take long. */
  readonly #rowsByType = new Map<ResourceType, Map<string, Row>>();

  constructor(
    readonly schema: Schema,
    readonly calendar: Calendar,
    readonly computed: RowHost['computed'],
    readonly tables = new Tables(),
  ) {}

  copy(calendar: Calendar): Database {
    return new Database(this.schema, calendar, this.computed, this.tables.copy());
  }

  add(type: string, { id: givenId, ...values }: Values = {}): Row {
    const resourceType = this.schema.get(type);
    if (resourceType.isAbstract) throw new Error(`"${type}" is abstract: add a row of one of its members`);

    const isGiven = typeof givenId === 'string' || typeof givenId === 'number';
    const id = String(isGiven ? givenId : this.#nextId(resourceType));
    if (this.tables.of(type).rows.has(id)) throw new Error(`"${type}" already has a row ${id}`);

    this.tables.write(type, id, { 'created-at': this.calendar.now });
    return this.#row(resourceType, id).set(values);
  }

  all(type: string): Row[] {
    const family = this.schema.family(type);
    if (family.length === 0) throw new Error(`No record declares the resource type "${type}"`);

    return family
      .flatMap((member) => Array.from(this.tables.of(member.type).rows.keys(), (id) => this.#row(member, id)))
      .sort(byId);
  }

  find(type: string, id: string | number): Row | undefined {
    const key = String(id);
    const member = this.schema.family(type).find((candidate) => this.tables.of(candidate.type).rows.has(key));
    return member && this.#row(member, key);
  }

  get(type: string, id: string | number): Row {
    const row = this.find(type, id);
    if (!row) throw new Error(`"${type}" has no row ${id}`);
    return row;
  }

  where(type: string, values: Values): Row[] {
    const matches = (row: Row, key: string, value: unknown) => {
      if (!row.schema.relationships.has(key)) return row.get(key) === value;

      const linked = row.many(key);
      if (value === null || value === undefined) return linked.length === 0;
      if (typeof value !== 'string' && typeof value !== 'number')
        return linked.some((other) => other === value);

      return linked.some((other) => other.id === String(value) || other.reference === value);
    };

    const conditions = Object.entries(values);
    const family = this.schema.family(type);
    const isStored = (key: string) =>
      family.length > 0 &&
      family.every((member) => member.relationships.has(key) && !this.computed(member, key));
    const [candidates = this.all(type)] = conditions.flatMap(([key, value]) =>
      value instanceof StoredRow && isStored(key) ? [this.#linkedTo(value, family, key)] : [],
    );

    return candidates.filter((row) => conditions.every(([key, value]) => matches(row, key, value)));
  }

  findByReference(reference: string): Row | undefined {
    const [name = '', id = ''] = reference.split('|');
    const type = this.schema.findBySpelling(name);
    return type && this.find(type.type, id);
  }

  rowAt(handle: string): Row | undefined {
    const known = this.#rowsByHandle.get(handle);
    if (known) return this.tables.of(known.type).rows.has(known.id) ? known : undefined;

    const slash = handle.indexOf('/');
    return this.find(handle.slice(0, slash), handle.slice(slash + 1));
  }

  /** Returns the rows that are linked to another by this relationship. Its index spares a search of the whole table. */
  #linkedTo(other: Row, family: readonly ResourceType[], key: string): Row[] {
    return family
      .flatMap((type) => {
        const { inverse = '' } = type.relationships.get(key) ?? {};
        const ids = this.tables.of(type.type).idsPointingAt(key, other.handle);
        const linkedBack = handlesIn(other.stored, inverse).flatMap((handle) => this.rowAt(handle) ?? []);

        return [
          ...new Set([
            ...Array.from(ids, (id) => this.#row(type, id)),
            ...linkedBack.filter((row) => row.schema === type),
          ]),
        ];
      })
      .sort(byId);
  }

  #row(type: ResourceType, id: string): Row {
    let rows = this.#rowsByType.get(type);
    if (!rows) this.#rowsByType.set(type, (rows = new Map()));

    let row = rows.get(id);
    if (!row) {
      row = new StoredRow(this, type, id);
      rows.set(id, row);
      this.#rowsByHandle.set(row.handle, row);
    }
    return row;
  }

  /** Subtypes share one sequence of ids, because the collection of their base type lists them all. */
  #nextId({ lineage, type }: ResourceType): number {
    const family = this.schema.family(lineage.at(-1) ?? type);
    return Math.max(...family.map((member) => this.tables.of(member.type).lastId)) + 1;
  }
}
