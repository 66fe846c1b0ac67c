import type { RecordName, RecordTypes } from './record-types';

declare const DECLARED: unique symbol;

/** The type of a related record. For a light copy, it is the copy in the same folder, if there is one. */
type Related<Target, Folder extends string> = Target extends RecordName
  ? `${Folder}.${Target}` extends infer Copy extends RecordName
    ? RecordTypes[Copy]
    : RecordTypes[Target]
  : never;

type ValueOf<Field, Folder extends string> = Field extends { kind: 'attribute'; types?: [infer Value] }
  ? Value
  : Field extends { kind: 'belongsTo'; targets: readonly (infer Target)[] }
    ? Related<Target, Folder> | null
    : Field extends { kind: 'hasMany'; targets: readonly (infer Target)[] }
      ? readonly Related<Target, Folder>[]
      : Field extends { kind: 'meta'; types?: [infer Keys] }
        ? Readonly<Partial<Keys>>
        : never;

type AliasOf<Field> = Field extends { alias?: infer Alias extends string }
  ? string extends Alias
    ? never
    : Alias
  : never;

type Companions<Name, Field> = Name extends string
  ? Field extends { kind: 'belongsTo' }
    ? `${AliasOf<Field> | Name}${'Id' | (Field extends { polymorphic: true } ? 'ModelName' : never)}`
    : never
  : never;

export type FieldValues<Fields, Folder extends string = ''> = {
  -readonly [Name in keyof Fields]: ValueOf<Fields[Name], Folder>;
} & {
  -readonly [Name in keyof Fields as AliasOf<Fields[Name]>]: ValueOf<Fields[Name], Folder>;
} & {
  -readonly [Name in keyof Fields as Companions<Name, Fields[Name]>]: string | null;
} & Declares<Fields>;

/** The declared fields as a type, so that a light copy can pick some of them. The property never exists at run time. */
export interface Declares<Fields> {
  readonly [DECLARED]: Fields;
}

export type FieldsOf<Name> = Name extends RecordName
  ? RecordTypes[Name] extends infer Full extends Declares<unknown>
    ? Full[typeof DECLARED]
    : object
  : object;
