import type { Row, Values } from '../database/row';
import type { TypeDeclaration } from '../schema/resource-type';
import type { Context } from './context';

/** The value of a filter, such as `filter[status]=approved,complete`. */
export interface FilterValue {
  readonly text: string;
  readonly list: readonly string[];
  readonly isTrue: boolean;
  /** Whether one of these rows is in the list, by id or by a reference such as "Broker|1". */
  readonly names: (rows: Row | readonly Row[] | undefined) => boolean;
}

/** A test of a row; or a dotted path to the field that the filter stands for, such as "customer.broker". */
export type Filter = string | ((row: Row, value: FilterValue, context: Context) => boolean);

type Hook = (row: Row, context: Context) => void;

/** The special rules of a resource type. Subtypes inherit them. */
export interface Rules {
  /** Fields that no record declares. */
  declares?: Omit<TypeDeclaration, 'type'>;
  /** Rows can be created without signing in. */
  isPublic?: boolean;
  /** Rows that fail this are in no list and cannot be read or changed by id. */
  isVisible?: (row: Row, context: Context) => boolean;
  /** Rows that fail this are left out of lists, even when they are asked for by id, but have an address of their own. */
  isListed?: (row: Row, context: Context) => boolean;

  /** Each response holds all rows, whichever page the request asks for. */
  isUnpaged?: boolean;

  /** By dashed name. Filters on the type's own fields need no entry. */
  filters?: Record<string, Filter>;
  /** By dashed name: the value to sort by, or a dotted path to it. */
  sorts?: Record<string, string | ((row: Row, context: Context) => unknown)>;

  /** Attributes and relationships that the server works out. What a client sends for them is ignored. */
  computed?: Record<string, (row: Row) => unknown>;
  /** Attributes that depend on who asks, such as a right. What a client sends for them is ignored. */
  personal?: Record<string, (row: Row, context: Context) => unknown>;
  /** Computed to-ones that a client may also choose. Its choice is kept as a reference under `_` and the key. */
  choosable?: readonly string[];
  /** To-ones that come as a link without an id, as to-manys do, unless they are included. */
  linkOnly?: readonly string[];
  /** Sent if the request asks for them. The keys are in snake_case. */
  meta?: Record<string, (row: Row, context: Context) => unknown>;
  /** Meta keys that are sent unasked, unless the request says "-default". */
  defaultMeta?: readonly string[];
  /** The top meta of every list response. */
  topMeta?: (context: Context) => Record<string, unknown>;

  /** Values for the fields that a new row comes without. */
  defaults?: Values;
  /** Fields that must not be blank after a create or an update. */
  required?: readonly string[];
  /** Runs on the row as written, before `onCreate` or `onUpdate`. Any hook may throw a refusal. */
  validate?: Hook;
  onCreate?: Hook;
  /** `previous` holds the earlier value of each field that changed. */
  onUpdate?: (row: Row, context: Context, previous: Values) => void;
  /** Runs while the row still exists. */
  onDelete?: Hook;
  /** Relationships whose rows are deleted with it. */
  dependents?: readonly string[];
}

export interface Resource {
  readonly kind: 'resource';
  readonly type: string;
  readonly rules: Rules;
}

/** Defines rules for a type. Several domains can define rules for the same type; all of them apply. */
export function resource(type: string, rules: Rules): Resource {
  return { kind: 'resource', type, rules };
}
