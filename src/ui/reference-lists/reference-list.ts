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
  /** By default, the field's key in words. */
  label?: string;
  /** Rules for the form, which are checked after the record's own. */
  rules?: Rules;
  /** The alignment of the column. By default, numbers stand on the right, and yes or no in the middle. */
  align?: 'left' | 'center' | 'right';
  /** Shows the field only on the record's page and in its form. */
  isUnlisted?: boolean;
  /** Draws the input. Without it, the value cannot be edited. */
  input?(props: BoundField<Value>, item: Item): ReactNode;
  /** Draws the value. Without it, the value shows as it is, and its column can be sorted. */
  show?(value: Value, item: Item): ReactNode;
}

/** Limits a list to the records of one owner: `{ filter: { broker: id }, values: { brokerId: id } }`. */
export interface ReferenceScope<Item = BaseModel> {
  /** The filter for the server. Leave it out if the list has its own `load`. */
  filter?: Record<string, unknown>;
  /** The values that all records of the list share. A new record starts with them. */
  values: Partial<Item>;
}

interface ReferenceListOptions<Item> {
  title: string;
  /** What one record is called: "Craft" gives the button "New Craft". */
  kind: string;
  icon: IconName;
  /** Describes the list in a sentence. */
  about: string;
  /** Sent with every load and save, such as `include` and `meta`. */
  query?: Query;
  /**
   * Set this to load one page at a time, in the server's order. Otherwise, all records load at once and are sorted by name. A
   * record that is added elsewhere then shows at once.
   */
  paged?: Pick<Query, 'sort' | 'page'>;
  /** The filters of a list with pages. */
  filters?: Readonly<Record<string, Filter>>;
  /** Sorts by character codes, so that capitals come first. Only for a list without pages. */
  isOrderExact?: boolean;
  /** Sorts by this number instead of the name. Only for a list without pages. */
  orderBy?: (item: Item) => Maybe<number>;
  /** The text of the button that adds a record. By default, "New Craft". */
  newLabel?: string;
  /** Adds a search by name to a list without pages. This is its placeholder, such as "Search by name". */
  searchPlaceholder?: string;
  /** Behaviours of the screen for a new record. */
  newBehaviours?: readonly Behaviour[];
  /** Behaviours of the screen that edits a record. */
  editBehaviours?: readonly Behaviour[];
  /** Notices that show in addition to the server's error. */
  failureMessages?: { save?: string; destroy: string };
  savedMessage?: string;
  /** After a save, the user returns to the list instead of the record's page. */
  returnsToList?: boolean;
  /** Loads all records of the list, if a plain query for their type cannot. */
  load?(route: RouteMember): Flow<readonly Item[]>;
  scope?(route: RouteMember): ReferenceScope<Item>;
  /** Returns further first values of a new record. */
  start?(route: RouteMember): Partial<Item>;
  /** Whether the user may add, change and delete records. It only decides which buttons show. The server checks each request. */
  canEdit?(route: RouteMember): boolean;
  /** Set this if fewer people may add records than change them. */
  canCreate?(route: RouteMember): boolean;
  canDelete?(item: Item): boolean | null | undefined;
  /** Returns the title of a record's page, if that is not the record's name. */
  pageTitle?(id: string): string;
  /** Returns a notice for a record that does not exist. The user then returns to the list. */
  notFoundMessage?(id: string): string;
  /** Returns the notice after a record was deleted. */
  deletedMessage?(name: string): string;
  /** Returns further cards for the record's page. If that page is a form, they stand in the form. */
  details?(item: Item): ReactNode;
}

export interface NamedField extends ReferenceField {
  name: string;
  label: string;
}

export interface ReferenceList extends ReferenceListOptions<BaseModel> {
  type: RecordName;
  /** The fields by key. The first one is the record's name. */
  fields: readonly NamedField[];
}

type Declaration<Name extends RecordName, Item = RecordOf<Name>> = ReferenceListOptions<NoInfer<Item>> & {
  type: Name;
  fields: NoInfer<{ [Key in FieldName<Item>]?: ReferenceField<Item[Key], Item> }>;
};

/** Declares a list. TypeScript checks it against the record type, so the shared screens need not know that type. */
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
