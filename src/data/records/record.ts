import type { Declaration, KnownBy, TypeOptions } from '@core/store/declaration';
import type { FieldsOf, FieldValues } from '@core/store/field-values';
import type { DeclaredFields } from '@core/store/fields';
import type { RecordNode } from '@core/store/record-node';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { LoadHooks } from '../codec/load-hooks';
import { BaseModel } from './base-model';

/** The server uses an older name for a driver day. */
const RELATIONSHIP_KEYS = {
  driverDay: 'trucker-shift-set',
  driverDayTimeCardConstraints: 'shift-set-time-card-constraints',
};

export interface ModelClass<Instance = BaseModel> extends LoadHooks {
  new (node: RecordNode): Instance;
  readonly declaration: Declaration;
}

interface Options<Base, Is> extends TypeOptions<RecordName> {
  extends?: ModelClass<Base>;
  /** Abstract types. This type gets their fields, getters and methods. */
  is?: Is;
}

type Mixins<Names> = Names extends readonly [infer First extends RecordName, ...infer Rest]
  ? RecordOf<First> & Mixins<Rest>
  : unknown;

/** Declares a record type: `class JobSite extends record('job-site', { name: string }) {}`. */
export function record<
  Fields extends DeclaredFields = {},
  Base extends BaseModel = BaseModel,
  const Is extends readonly RecordName[] = [],
>(
  name: string,
  fields?: Fields,
  options?: Options<Base, Is> & {
    knownBy?: KnownBy<Extract<keyof NoInfer<Fields>, string>>;
    oneFor?: keyof NoInfer<Fields>;
  },
): ModelClass<Base & Mixins<Is> & FieldValues<Fields>>;
export function record(
  name: string,
  fields: DeclaredFields = {},
  options?: Options<BaseModel, readonly string[]>,
) {
  return declare({ ...options, name, fields, picks: [] }, options?.extends);
}

/**
 * Declares a light copy: a screen's own record type for a resource, with only some of its fields. It is named `folder.type`. The
 * fields that you pick from the full type come first, then the copy's own.
 */
export function lightCopy<
  Folder extends string,
  Type extends string,
  Picked extends keyof FieldsOf<Type> = never,
  Fields extends DeclaredFields = {},
  Base extends BaseModel = BaseModel,
  const Is extends readonly RecordName[] = [],
>(
  folder: Folder,
  type: Type,
  picks?: readonly Picked[],
  fields?: Fields,
  options?: Options<Base, Is>,
): ModelClass<Base & Mixins<Is> & FieldValues<Pick<FieldsOf<Type>, Picked> & Fields, Folder>>;
export function lightCopy(
  folder: string,
  type: string,
  picks: readonly string[] = [],
  fields: DeclaredFields = {},
  options?: Options<BaseModel, readonly string[]>,
) {
  return declare({ ...options, name: `${folder}.${type}`, folder, fields, picks }, options?.extends);
}

type Picks = { readonly [Type in RecordName]?: readonly (keyof FieldsOf<Type>)[] };

/** Declares several light copies of one folder. Each has the name of its full type, and only picked fields. */
export function lightCopies<Folder extends string, const Table extends Picks>(
  folder: Folder,
  table: Table,
): {
  readonly [Type in keyof Table]: ModelClass<
    BaseModel &
      FieldValues<
        Pick<FieldsOf<Type>, Extract<Table[Type], readonly unknown[]>[number] & keyof FieldsOf<Type>>,
        Folder
      >
  >;
};
export function lightCopies(folder: string, table: Readonly<Record<string, readonly string[]>>): unknown {
  const copies = Object.entries(table).map(([type, picks]) => {
    return [type, declare({ name: `${folder}.${type}`, folder, fields: {}, picks })] as const;
  });

  return Object.fromEntries(copies);
}

function declare(
  parts: Omit<Declaration, 'prototype' | 'relationshipKeys'>,
  Parent: new (node: RecordNode) => BaseModel = BaseModel,
): unknown {
  return class Declared extends Parent {
    static readonly declaration: Declaration = {
      ...parts,
      relationshipKeys: RELATIONSHIP_KEYS,
      prototype: Declared.prototype,
    };
  };
}
