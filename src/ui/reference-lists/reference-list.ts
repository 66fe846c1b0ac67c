import type { Behaviour } from '@core/router/behaviour';
import type { RouteMember } from '@core/router/route-member';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { Rules } from '@core/validation/rule';
import type { BaseModel } from '@data/records/base-model';
import type { Query } from '@data/server/query';
import type { Maybe } from '@lib/values/presence';
import type { Filter } from '@ui/filters/filter';
import type { BoundField, FieldName } from '@ui/forms/bound-field';
import { fieldLabel } from '@ui/forms/field-label';
import type { IconName } from '@ui/icons/icon-registry';
import type { ReactNode } from 'react';

/** Describes one value of a record: a column of the list, a row of its page and an input of its form. */
export interface ReferenceField<Value = unknown, Item = BaseModel> {
  /** The field's name in words, unless given. */
  label?: string;
  /** Checked by the form after the record's own rules. */
  rules?: Rules;
  /** Of its column. Unless given, figures go right and yes or no in the middle. */
  align?: 'left' | 'center' | 'right';
  /** Only on the record's page and in its form. */
  isUnlisted?: boolean;
  /** Without it the value is read-only. */
  input?(props: BoundField<Value>, item: Item): ReactNode;
  /** Without it the value shows as it is, and sorts its column. */
  show?(value: Value, item: Item): ReactNode;
}

/** Limits a list to the records of one owner: `{ filter: { broker: id }, values: { brokerId: id } }`. */
export interface ReferenceScope<Item = BaseModel> {
  /** Not for a list with a `load` of its own. */
  filter?: Record<string, unknown>;
  /** The values that all records of the list share. A new record starts with them. */
  values: Partial<Item>;
}

interface ReferenceListOptions<Item> {
  title: string;
  /** Names one record: "Craft" for the button "New Craft". */
  kind: string;
  icon: IconName;
  /** Describes the list in a sentence. */
  about: string;
  /** Goes with every load and save: `include`, `meta`. */
  query?: Query;
  /** Loads a page at a time in the server's order. Otherwise it loads whole, by name, and follows the store. */
  paged?: Pick<Query, 'sort' | 'page'>;
  /** For a paged list. */
  filters?: Readonly<Record<string, Filter>>;
  /** Orders a whole list by character codes, capitals first. */
  isOrderExact?: boolean;
  /** Orders a whole list by something other than its names. */
  orderBy?: (item: Item) => Maybe<number>;
  /** The text of the button that adds a record. By default, "New Craft". */
  newLabel?: string;
  /** Narrows a whole list by its names: "Search by name". */
  searchPlaceholder?: string;
  /** Of the new screen. */
  newBehaviours?: readonly Behaviour[];
  /** Of the edit screen. */
  editBehaviours?: readonly Behaviour[];
  /** Flashed beside the server's own words. */
  failureMessages?: { save?: string; destroy: string };
  savedMessage?: string;
  /** The list's form screens lead back to the list rather than to the record's page. */
  returnsToList?: boolean;
  /** Brings a whole list into the store, where no query of its own type does. */
  load?(route: RouteMember): Flow<readonly Item[]>;
  scope?(route: RouteMember): ReferenceScope<Item>;
  /** Returns further first values of a new record. */
  start?(route: RouteMember): Partial<Item>;
  /** Offers to add, change and delete. It guards nothing: the server has the last word. */
  canEdit?(route: RouteMember): boolean;
  /** Set this if fewer people may add records than change them. */
  canCreate?(route: RouteMember): boolean;
  canDelete?(item: Item): boolean | null | undefined;
  /** Names a record in the title bar, where its name does not. */
  pageTitle?(id: string): string;
  /** With it, the address of a record that does not exist leads back to the list. */
  notFoundMessage?(id: string): string;
  /** Flashed once the server has deleted a record. */
  deletedMessage?(name: string): string;
  /** Further cards of a record's page, or of its form where that is its page. */
  details?(item: Item): ReactNode;
}

export interface NamedField extends ReferenceField {
  name: string;
  label: string;
}

export interface ReferenceList extends ReferenceListOptions<BaseModel> {
  type: RecordName;
  /** The first one names the record. */
  fields: readonly NamedField[];
}

type Declaration<Name extends RecordName, Item = RecordOf<Name>> = ReferenceListOptions<NoInfer<Item>> & {
  type: Name;
  fields: NoInfer<{ [Key in FieldName<Item>]?: ReferenceField<Item[Key], Item> }>;
};

/** Checks a list against its record type, which the screens that serve all lists need not know. */
export function referenceList<Name extends RecordName>(declaration: Declaration<Name>): ReferenceList {
  const { fields, ...list } = declaration as unknown as Omit<ReferenceList, 'fields'> & {
    fields: Record<string, ReferenceField>;
  };

  return {
    ...list,
    fields: Object.entries(fields).map(([name, field]) => ({ label: fieldLabel(name), ...field, name })),
  };
}

export function valueOf(record: BaseModel, field: NamedField): unknown {
  return Reflect.get(record, field.name);
}

export function nameOf(record: BaseModel, { fields: [first], kind }: ReferenceList): string {
  const value = first && valueOf(record, first);
  const name = first?.show ? first.show(value, record) : value;

  return typeof name === 'string' && name ? name : `Unnamed ${kind.toLowerCase()}`;
}
