import { isPlainObject, isSameValue, snapshotOf } from '@core/reactive/is-same-value';
import { trackedGetters } from '@core/reactive/tracked';
import { Owner } from '@core/services/owner';
import { Service } from '@core/services/service';
import { StoreRecord } from '@core/store/store-record';
import { Load } from '@core/tasks/load';
import { Task } from '@core/tasks/task';
import type { Store } from '@data/store/store';
import { Entries } from '@ui/inputs/entries';
import { isTyped } from '@ui/inputs/use-entry';
import { untracked } from 'mobx';
import type { SyntheticEvent } from 'react';
import { Draft } from './draft';

type Values = Record<string, unknown>;

/**
 * Knows whether the user has changed anything in a form. It compares the model and all records with their state before the first
 * input. So every kind of control counts. Values that the form or the server had filled in do not count.
 */
export class FormEntries extends Entries {
  override readonly countsTyping = false;

  private readonly before = new Map<object, Values>();
  private editsBefore: ReadonlyMap<object, Values> | undefined;
  /** Further states and rows that the form edits, besides its model. */
  private readonly others = new Set<object>();

  constructor(
    private readonly store: Store,
    private readonly readModel: () => object,
  ) {
    super();
  }

  /**
   * Call this on each event in the form, including its menus and dialogs. The first one stores the present values, before the
   * user changes any.
   */
  readonly begin = (event: SyntheticEvent): void => {
    // A click into a text changes nothing yet. The up and down keys do, because they step a time.
    const isStep = 'key' in event && (event.key === 'ArrowUp' || event.key === 'ArrowDown');
    if (event.type !== 'input' && !isStep && isTyped(event.target)) return;

    this.resume();
    this.editsBefore ??= this.readEdits();
    for (const [part, values] of this.readParts())
      if (!this.before.has(part)) this.before.set(part, snapshotOf(values) as Values);
  };

  override alsoEdits(state: object): void {
    this.others.add(state);
  }

  override settle(): void {
    this.before.clear();
    this.editsBefore = undefined;
  }

  protected override get hasOwnChanges(): boolean {
    return untracked(() => {
      const { before, editsBefore } = this;
      if (!editsBefore) return false;

      return (
        [...this.readEdits()].some(([record, edits]) => differ(edits, editsBefore.get(record))) ||
        [...this.readParts()].some(([part, values]) => differ(values, before.get(part) ?? values))
      );
    });
  }

  /** Returns the edited fields of each unsaved record, with their values. */
  private readEdits(): Map<object, Values> {
    return new Map(
      this.store.unsaved.map((record) => {
        const names = [...Object.keys(record.changedAttributes()), ...record.changedRelationships()];
        return [
          record,
          Object.fromEntries([...names, 'isDeleted'].map((name) => [name, Reflect.get(record, name)])),
        ];
      }),
    );
  }

  private readParts(): Map<object, Values> {
    const parts = partsOf(this.readModel());

    for (const other of this.others) {
      // This object is now a part of the model, so it is compared there. It no longer counts if the user removes it.
      if (parts.has(other)) this.others.delete(other);
      else partsOf(other).forEach((values, part) => parts.set(part, values));
    }
    return parts;
  }
}

function differ(values: Values, before: Values = {}): boolean {
  return Object.keys(values).some((name) => !isSameValue(values[name] ?? '', before[name] ?? ''));
}

/** Returns the observable values of an object and of all objects in it. The store knows the changes of records itself. */
function partsOf(state: object): Map<object, Values> {
  const parts = new Map<object, Values>();
  const seen = new Set<unknown>();
  const namesByClass = new Map<unknown, string[]>();

  function visit(value: unknown): void {
    if (typeof value !== 'object' || value === null || seen.has(value)) return;
    seen.add(value);

    if (value instanceof StoreRecord || value instanceof Service || value instanceof Task) return;
    // Ignore loaded values, because they come from the server. Only rows that the form has made from them count.
    if ('isLoading' in value && 'retry' in value) return visit(value instanceof Load && value.task.lastValue);
    if (Array.isArray(value) || value instanceof Set || value instanceof Map) return value.forEach(visit);
    if (isPlainObject(value)) {
      if (value === state) parts.set(value, { ...value });
      return Object.values(value).forEach(visit);
    }

    const names = namesByClass.get(value.constructor) ?? trackedNames(value);
    namesByClass.set(value.constructor, names);
    if (names.length === 0 && !(value instanceof Owner)) return;

    const values = {
      ...Object.fromEntries(names.map((name) => [name, Reflect.get(value, name)])),
      ...(value instanceof Draft && value.values),
    };
    parts.set(value, values);
    Object.values(values).forEach(visit);
    // Plain fields may hold further objects. But the application and the props belong to others.
    for (const [name, field] of Object.entries(value)) if (name !== 'app' && name !== 'props') visit(field);
  }

  visit(state);
  return parts;
}

/** The names of an object's `@tracked` fields, those of its base classes too. */
function trackedNames(target: object): string[] {
  const prototype = Object.getPrototypeOf(target) as object | null;
  if (!prototype) return [];

  const accessors = Object.entries<{ get?: object }>(Object.getOwnPropertyDescriptors(prototype));
  const names = accessors.flatMap(([name, { get }]) => (get && trackedGetters.has(get) ? name : []));
  return [...names, ...trackedNames(prototype)];
}
