// The functions with which a record type declares its fields.
import { eachItem, eachItemBy, type Merge } from './merges';
import type { RecordName } from './record-types';
import { asBoolean, asInstant, asNumber, asText, type Transform, unchanged } from './transforms';

export interface AttributeOptions {
  /** The key in requests and responses, if it is not the dasherised name. */
  key?: string;
  /** Loaded, but never sent. */
  readOnly?: boolean;
  /** Exists only in the client: never loaded or sent. A rollback keeps the value. */
  clientOnly?: boolean;
  /**
   * An update sends only the fields that were changed. With this option, it also sends the field in these cases:
   * - `whenSet`: if it was set, even to the same value. Use it for a request to the server, or a position to move to.
   * - `whileOn`, `whileOff`: as long as it is true, or false. Use it for a flag that skips a check.
   */
  sent?: 'whenSet' | 'whileOn' | 'whileOff';
  /** Names a group of attributes that belong together. An update sends all of the group or none. */
  sentWith?: string;
  /**
   * For a list or an object whose parts are independent, such as tags: an update changes only the parts that the user has
   * changed. Without this, as for a recipe, the whole value is sent.
   */
  merge?: Merge;
}

/** Give a list or an object as a function, so that each record gets its own. */
type Default<Value> = (() => Value) | Exclude<Value, object> | null;
type WithDefault<Value> = AttributeOptions & { default: Default<NoInfer<Value>> };

export type ValueKind = 'string' | 'number' | 'boolean' | 'day' | 'dateTime' | 'json' | 'list' | 'custom';

interface Aliased<Alias> {
  /** A second name for the field in the client. Light copies that pick the field have it, too. */
  readonly alias?: Alias;
}

export interface Attribute<Value = unknown, Alias extends string = string>
  extends AttributeOptions, Aliased<Alias> {
  readonly kind: 'attribute';
  readonly valueKind: ValueKind;
  readonly transform: Transform;
  readonly default?: unknown;
  /** Carries the value's type. Never set at run time. */
  readonly types?: [Value];
}

/** The store sees only assignments. So `plan.referenceData.po = '17'` does not compile: assign a new object. */
type Fixed<Value> = Value extends string | Date ? Value : Readonly<Value>;

/** Use it with or without options: `name: string`, or `status: string<Status>({ default: 'open' })`. */
interface AttributeKind<Base, Empty = null> extends Attribute<Base | null | undefined> {
  <Value extends Base = Base, const Alias extends string = never>(
    options: WithDefault<Value> & Aliased<Alias>,
  ): Attribute<Fixed<NoInfer<Value>> | Empty, Alias>;
  <Value extends Base = Base, const Alias extends string = never>(
    options?: AttributeOptions & Aliased<Alias>,
  ): Attribute<Fixed<NoInfer<Value>> | null | undefined, Alias>;
}

function attribute<Value>(
  valueKind: ValueKind,
  transform: Transform,
  options?: AttributeOptions & { default?: unknown },
): Attribute<Value> {
  return { kind: 'attribute', valueKind, transform, ...options };
}

function attributeKind<Base, Empty = null>(
  kind: ValueKind,
  transform: Transform,
): AttributeKind<Base, Empty> {
  const withOptions = (options?: AttributeOptions) => attribute<never>(kind, transform, options);
  return Object.assign(withOptions, withOptions());
}

export const string = attributeKind<string>('string', asText);
export const number = attributeKind<number>('number', asNumber);
/** With a default, the value is always true or false: null reads as false. */
export const boolean = attributeKind<boolean, never>('boolean', asBoolean);
/** A calendar day, as "YYYY-MM-DD" text. */
export const day = attributeKind<string>('day', asText);
/** A point in time. */
export const dateTime = attributeKind<Date>('dateTime', asInstant);
/** Any JSON, unchanged: `json<Balance[]>()`. */
export const json = attributeKind<unknown>('json', unchanged);

/** A JSON list. Null, or a value that was not loaded, reads as an empty list. */
export function list<Item = unknown>(
  options?: AttributeOptions & { default?: () => readonly NoInfer<Item>[] },
): Attribute<readonly NoInfer<Item>[]> {
  return attribute('list', unchanged, { default: () => [], ...options });
}

/** A list whose order does not matter. `by` is the key that identifies its objects: `set<Limit>({ by: 'class_id' })`. */
export function set<Item = unknown>({
  by,
  ...options
}: AttributeOptions & { by?: keyof NoInfer<Item> & string } = {}): Attribute<readonly NoInfer<Item>[]> {
  return list<Item>({ merge: by ? eachItemBy(by) : eachItem, ...options });
}

/** A value that is converted when it is loaded and when it is sent. */
export function transformed<Value>(
  transform: Transform<Value>,
  options: WithDefault<Value>,
): Attribute<Value>;
export function transformed<Value>(
  transform: Transform<Value>,
  options?: AttributeOptions,
): Attribute<Value | undefined>;
export function transformed(transform: Transform, options?: AttributeOptions): Attribute {
  return attribute('custom', transform, options);
}

export interface RelationshipOptions {
  /** The relationship of the target that points back at this record. */
  inverse?: string;
  /** Reading it never sends a request. It holds only records that responses included. */
  sync?: boolean;
  /** The key in requests and responses, if it is not the dasherised name. */
  key?: string;
  /** Loaded, but never sent. */
  readOnly?: boolean;
  /** Only in the client: never loaded or sent. */
  clientOnly?: boolean;
  /** The type that a save sends for the related record, in place of the record's own: "incidents". */
  sentAs?: string;
}

export interface BelongsTo<
  Target extends string = string,
  IsPolymorphic extends boolean = boolean,
  Alias extends string = string,
>
  extends RelationshipOptions, Aliased<Alias> {
  readonly kind: 'belongsTo';
  readonly targets: readonly Target[];
  readonly polymorphic: IsPolymorphic;
}

export interface HasMany<Target extends string = string> extends RelationshipOptions {
  readonly kind: 'hasMany';
  readonly targets: readonly Target[];
  readonly alias?: never;
}

/**
 * `customer: belongsTo('customer')` also declares a writable `customerId`. A polymorphic relationship, or one with several
 * targets, also declares a writable `customerModelName`.
 */
export function belongsTo<Target extends RecordName, const Alias extends string = never>(
  target: Target,
  options?: RelationshipOptions & Aliased<Alias>,
): BelongsTo<Target, false, Alias>;
export function belongsTo<Target extends RecordName, const Alias extends string = never>(
  target: Target | readonly Target[],
  options?: RelationshipOptions & Aliased<Alias> & { polymorphic?: true },
): BelongsTo<Target, true, Alias>;
export function belongsTo(
  target: string | readonly string[],
  options?: RelationshipOptions & { polymorphic?: true },
): BelongsTo {
  return { kind: 'belongsTo', targets: [target].flat(), polymorphic: Array.isArray(target), ...options };
}

export function hasMany<Target extends RecordName>(
  target: Target | readonly Target[],
  options?: RelationshipOptions,
): HasMany<Target> {
  const targets = typeof target === 'string' ? [target] : target;
  return { kind: 'hasMany', targets, ...options };
}

export interface TypedMeta<Keys = unknown> {
  readonly kind: 'meta';
  /** Carries the keys' types. Never set at run time. */
  readonly types?: [Keys];
}

/** Declares the keys of a record's `meta`: `meta: meta<{ can_delete: boolean }>()`. */
export function meta<Keys extends object>(): TypedMeta<NoInfer<Keys>> {
  return { kind: 'meta' };
}

export type DeclaredField = Attribute | BelongsTo | HasMany | TypedMeta;
export type DeclaredFields = Readonly<Record<string, DeclaredField>>;
