import type { ResourceType } from '../schema/resource-type';
import type { Schema } from '../schema/schema';
import type { Calendar } from './calendar';
import type { Stored } from './table';
import type { Tables } from './tables';

/**
 * Attributes and relationships by wire key. A relationship takes a row, an id, a reference ("Broker|1"), a list of
 * those, or null. `meta` holds fixed meta values, and a key that begins with "_" never leaves the server.
 */
export type Values = Readonly<Record<string, unknown>>;

/** A resource of the demo server. Each resource has one `Row` object in its database, so rows can be compared with `===`. */
export interface Row {
  readonly db: Rows;
  readonly schema: ResourceType;
  readonly type: string;
  readonly id: string;
  /** "customers/1" */
  readonly handle: string;
  /** "Customer|1" */
  readonly reference: string;
  /** The values as they are stored, without defaults, computed fields or inverses. */
  readonly stored: Stored;

  /** Whether the row is of this type, a subtype of it or a member of this abstract type. */
  is(type: string): boolean;
  /** Whether the row's type has this field. Reading a field that it lacks throws. */
  has(key: string): boolean;

  get(key: string): unknown;
  /** An attribute as text; "" when empty. */
  text(key: string): string;
  /** An attribute as a number; 0 when empty. */
  number(key: string): number;
  flag(key: string): boolean;
  /** The row at the end of a relationship, or of a dotted path of them. */
  one(path: string): Row | undefined;
  many(path: string): Row[];

  set(values: Values): this;
  remove(): void;
}

/** The data of one server. A base type or an abstract type stands for all of its members. */
export interface Rows {
  readonly schema: Schema;
  readonly calendar: Calendar;

  /** Takes the next id unless the values name one. Runs no hooks. */
  add(type: string, values?: Values): Row;
  all(type: string): Row[];
  find(type: string, id: string | number): Row | undefined;
  /** Like `find`, for a row that must exist. */
  get(type: string, id: string | number): Row;
  /** The rows that hold all of these values: `where('job-sites', { customer, 'is-active': true })`. */
  where(type: string, values: Values): Row[];
  /** The row for "Broker|1". */
  findByReference(reference: string): Row | undefined;
}

/** The members of the database that only its rows use. */
export interface RowHost extends Rows {
  readonly tables: Tables;
  computed(type: ResourceType, key: string): ((row: Row) => unknown) | undefined;
  rowAt(handle: string): Row | undefined;
}
