import type { DeclaredFields } from './fields';
import type { RecordNode } from './record-node';
import type { StoreRecord } from './store-record';

/** Fields, each with the filter that takes its value. */
export type KnownBy<FieldName extends string = string> = { readonly [Name in FieldName]?: string };

export interface TypeOptions<Name extends string = string> {
  /** Has no resources of its own: it only names, and lends fields to, the types that are or extend it. */
  abstract?: boolean;
  /** The server's resource (singular) that this type is a copy of, where its name does not say so. */
  resource?: string;
  /** The wire type in its own saves: "tenders". Its path, and other records' links to it, keep its own type. */
  sentAs?: string;
  /** An id stays with the type under which it first arrived, among this type and its subtypes. */
  keepsFirstType?: boolean;
  /** The server has subtypes of it that we do not declare: in its responses, an unknown type is this one. */
  hasUndeclaredSubtypes?: boolean;
  /** Requests ask only for the declared fields, as they do for light copies and "-lite" types. */
  asksForDeclared?: boolean;
  /** The server leaves some records out, even when they are asked for by id, unless the filter says this too. */
  hiddenUnless?: Readonly<Record<string, string>>;
  /**
   * Saving it only asks the server to work something out, and no list shows it. So nobody is told that it may have been saved,
   * and another try simply asks again.
   */
  isInquiry?: boolean;
  ignoreFields?: readonly string[];
  /**
   * After a create that got no response, another try looks for the record among the newest ones of its type. This narrows them
   * down, where many are made at once. Null means that several alike are usual, so that nothing tells one from a colleague's.
   */
  knownBy?: KnownBy | null;
  /** The to-one whose target can have only one of these. Two colleagues who add it at the same time are told of each other. */
  oneFor?: string;
  /** Further types whose field sets go with this one's: those behind an abstract target. */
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
  /** Wire keys of relationships, by name, that hold unless a field gives its own. */
  relationshipKeys: Readonly<Record<string, string>>;
  /** Gets a property for each field. */
  prototype: object;
}

export interface RecordClass<Instance = StoreRecord> {
  new (node: RecordNode): Instance;
  readonly declaration: Declaration;
}

export function isRecordClass(value: unknown): value is RecordClass {
  return typeof value === 'function' && 'declaration' in value;
}
