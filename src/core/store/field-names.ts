import type { Declares } from './field-values';

/**
 * As a method's `this`, gives it the record's declared fields. They are `unknown` for a record of no particular
 * type, so that code which serves all types can pass the names that it finds in a schema.
 */
export type WithFields<Fields> = Partial<Declares<Fields>>;

type NameOf<Fields, Kind> = unknown extends Fields
  ? string
  : { [Name in keyof Fields]: Fields[Name] extends { kind: Kind } ? Name : never }[keyof Fields] & string;

export type DeclaredName<Fields> = NameOf<Fields, 'attribute' | 'belongsTo' | 'hasMany'>;
export type RelationshipName<Fields> = NameOf<Fields, 'belongsTo' | 'hasMany'>;
export type ToOneName<Fields> = NameOf<Fields, 'belongsTo'>;
export type ToManyName<Fields> = NameOf<Fields, 'hasMany'>;
