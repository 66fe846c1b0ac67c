import type { RecordName, RecordTypes } from './record-types';

declare const DECLARED: unique symbol;

/** A light copy's relationship points at its folder's copy where there is one, else at the full type. */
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

type Companions<Name, Field> = Name extends string
  ? Field extends { kind: 'belongsTo' }
    ? `${Name}Id` | (Field extends { polymorphic: true } ? `${Name}ModelName` : never)
    : never
  : never;

export type FieldValues<Fields, Folder extends string = ''> = {
  -readonly [Name in keyof Fields]: ValueOf<Fields[Name], Folder>;
} & {
  -readonly [Name in keyof Fields as Companions<Name, Fields[Name]>]: string | null;
} & Declares<Fields>;

/** Lets a light copy pick from a full type's declarations; the property is never present. */
export interface Declares<Fields> {
  readonly [DECLARED]: Fields;
}

export type FieldsOf<Name> = Name extends RecordName
  ? RecordTypes[Name] extends infer Full extends Declares<unknown>
    ? Full[typeof DECLARED]
    : object
  : object;
