import type { Declares } from './field-values';

/**
 * The type of `this` for methods that take a field's name. For a record of unknown type, the fields are `unknown`. So general
 * code can pass names that it finds in a schema.
 */
export type WithFields<Fields> = Partial<Declares<Fields>>;

type NameOf<Fields, Kind> = unknown extends Fields
  ? string
  : { [Name in keyof Fields]: Fields[Name] extends { kind: Kind } ? Name : never }[keyof Fields] & string;

export type DeclaredName<Fields> = NameOf<Fields, 'attribute' | 'belongsTo' | 'hasMany'>;
export type RelationshipName<Fields> = NameOf<Fields, 'belongsTo' | 'hasMany'>;
export type ToOneName<Fields> = NameOf<Fields, 'belongsTo'>;
export type ToManyName<Fields> = NameOf<Fields, 'hasMany'>;
