import type { DeclaredFields } from './fields';
import type { RecordNode } from './record-node';
import type { StoreRecord } from './store-record';

/** Maps fields to the names of filters that find a record by these fields' values. */
export type KnownBy<FieldName extends string = string> = { readonly [Name in FieldName]?: string };

export interface TypeOptions<Name extends string = string> {
  /** The server has no resources of this type. It only gives its name and its fields to the types that extend it. */
  abstract?: boolean;
  /** The server's resource (singular) that this type stands for. Needed if it does not follow from the type's name. */
  resource?: string;
  /** The type that this record's own saves send: "tenders". The path, and other records' links to it, keep the usual type. */
  sentAs?: string;
  /**
   * A record keeps the type under which its id first arrived, also if a later response calls it by the base type or a subtype.
   */
  keepsFirstType?: boolean;
  /** The server has subtypes that we do not declare. A record of an unknown type in its responses counts as this type. */
  hasUndeclaredSubtypes?: boolean;
  /**
   * Which fields a request asks for:
   * - `declared`: the fields of this type, and of the copies that it links to. Light copies and "-lite" types do so anyway.
   * - `own`: the same, even if the caller lists other `fields`.
   * - `includes`: the `fields` that the caller lists, and the included relationships.
   * - `all`: the request lists no fields, so the server sends every one.
   */
  fieldSet?: 'declared' | 'own' | 'includes' | 'all';
  /** The server leaves out some records, even if a request names their ids. With this filter it includes them. */
  hiddenUnless?: Readonly<Record<string, string>>;
  /**
   * A save only asks the server to calculate something, and no list shows the record. If the response is lost, the client just
   * asks again, without a warning.
   */
  isInquiry?: boolean;
  ignoreFields?: readonly string[];
  /**
   * If a create gets no response, the next try first looks for the record among the newest ones of its type. These fields narrow
   * the search.
   */
  knownBy?: KnownBy;
  /**
   * A to-one relationship whose target can have only one record of this type. If two colleagues add one
   * at the same time, they are told.
   */
  oneFor?: string;
  /** Further types whose fields a request must list together with this type's. Needed for an abstract target. */
  polymorphicTypes?: readonly Name[];
}

/** A record class's declaration. The catalog makes a `RecordSchema` of it. */
export interface Declaration extends TypeOptions {
  name: string;
  folder?: string;
  picks: readonly string[];
  fields: DeclaredFields;
  extends?: RecordClass;
  is?: readonly string[];
  /** The server's keys for relationships, by the field's name. A field can declare another key. */
  relationshipKeys: Readonly<Record<string, string>>;
  /** The class's prototype. It gets a property for each field. */
  prototype: object;
}

export interface RecordClass<Instance = StoreRecord> {
  new (node: RecordNode): Instance;
  readonly declaration: Declaration;
}

export function isRecordClass(value: unknown): value is RecordClass {
  return typeof value === 'function' && 'declaration' in value;
}
