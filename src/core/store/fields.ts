// The words in which a record type declares its fields.
import { eachItem, eachItemBy, type Merge } from './merges';
import type { RecordName } from './record-types';
import { asBoolean, asInstant, asNumber, asText, type Transform, unchanged } from './transforms';

export interface AttributeOptions {
  /** The key on the wire, where it is not the dasherised name. */
  key?: string;
  /** Loaded, but never sent. */
  readOnly?: boolean;
  /** Only in the client: never loaded or sent. A rollback keeps it. */
  clientOnly?: boolean;
  /**
   * An update sends what was changed. This one also goes:
   * - `whenSet`: when it was given a value, even the one that it held (a request to the server, a position to move to);
   * - `whileOn`, `whileOff`: with every update while it is true, or false (a flag that waives a check).
   *
   * The store cannot see an object that is edited in place, so assign a new one.
   */
  sent?: 'whenSet' | 'whileOn' | 'whileOff';
  /** Names a group of attributes that mean something only together: an update sends all of them or none. */
  sentWith?: string;
  /**
   * For a list or an object whose parts are independent, such as tags: an update changes only the parts that the user has
   * changed. Without this, as for a recipe, the whole value is sent.
   */
  merge?: Merge;
}

/** A list or an object is given as a function, so that each record gets its own. */
type Default<Value> = (() => Value) | Exclude<Value, object> | null;
type WithDefault<Value> = AttributeOptions & { default: Default<NoInfer<Value>> };

export type ValueKind = 'string' | 'number' | 'boolean' | 'day' | 'dateTime' | 'json' | 'list' | 'custom';

export interface Attribute<Value = unknown> extends AttributeOptions {
  readonly kind: 'attribute';
  readonly valueKind: ValueKind;
  readonly transform: Transform;
  readonly default?: unknown;
  /** Carries the value's type; never present. */
  readonly types?: [Value];
}

/** Used bare (`name: string`) or with options (`status: string<Status>({ default: 'open' })`). */
interface AttributeKind<Base, Empty = null> extends Attribute<Base | null | undefined> {
  <Value extends Base = Base>(options: WithDefault<Value>): Attribute<NoInfer<Value> | Empty>;
  <Value extends Base = Base>(options?: AttributeOptions): Attribute<NoInfer<Value> | null | undefined>;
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
/** With a default it is always true or false: null reads as false. */
export const boolean = attributeKind<boolean, never>('boolean', asBoolean);
/** A calendar day, as "YYYY-MM-DD" text. */
export const day = attributeKind<string>('day', asText);
/** An instant. */
export const dateTime = attributeKind<Date>('dateTime', asInstant);
/** Any JSON, as it came: `json<Balance[]>()`. */
export const json = attributeKind<unknown>('json', unchanged);

/** A JSON list that reads as empty while it is null or not received. */
export function list<Item = unknown>(
  options?: AttributeOptions & { default?: () => readonly NoInfer<Item>[] },
): Attribute<readonly NoInfer<Item>[]> {
  return attribute('list', unchanged, { default: () => [], ...options });
}

/** A list whose order says nothing. `by` is the key that tells its objects apart: `set<Limit>({ by: 'class_id' })`. */
export function set<Item = unknown>({
  by,
  ...options
}: AttributeOptions & { by?: keyof NoInfer<Item> & string } = {}): Attribute<readonly NoInfer<Item>[]> {
  return list<Item>({ merge: by ? eachItemBy(by) : eachItem, ...options });
}

/** A value with a wire form of its own. */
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
  /** The relationship of the target that points back. Without it there is no inverse. */
  inverse?: string;
  /** Holds only what responses included: reading it never fetches. */
  sync?: boolean;
  /** The key on the wire, where it is not the dasherised name. */
  key?: string;
  /** Loaded, but never sent. */
  readOnly?: boolean;
  /** Only in the client: never loaded or sent. */
  clientOnly?: boolean;
  /** Sends this type in place of the related record's: "incidents". */
  sentAs?: string;
}

export interface BelongsTo<
  Target extends string = string,
  IsPolymorphic extends boolean = boolean,
> extends RelationshipOptions {
  readonly kind: 'belongsTo';
  readonly targets: readonly Target[];
  readonly polymorphic: IsPolymorphic;
}

export interface HasMany<Target extends string = string> extends RelationshipOptions {
  readonly kind: 'hasMany';
  readonly targets: readonly Target[];
}

/**
 * `customer: belongsTo('customer')` also gives a writable `customerId`. A polymorphic one (so marked, or
 * with a list of targets) gives a writable `customerModelName` as well.
 */
export function belongsTo<Target extends RecordName>(
  target: Target,
  options?: RelationshipOptions,
): BelongsTo<Target, false>;
export function belongsTo<Target extends RecordName>(
  target: Target | readonly Target[],
  options?: RelationshipOptions & { polymorphic?: true },
): BelongsTo<Target, true>;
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
  /** Carries the keys' types; never present. */
  readonly types?: [Keys];
}

/** Types the keys of a record's `meta`: `meta: meta<{ can_delete: boolean }>()`. */
export function meta<Keys extends object>(): TypedMeta<NoInfer<Keys>> {
  return { kind: 'meta' };
}

export type DeclaredField = Attribute | BelongsTo | HasMany | TypedMeta;
export type DeclaredFields = Readonly<Record<string, DeclaredField>>;
