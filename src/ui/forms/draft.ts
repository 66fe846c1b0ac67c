import type { WritableValues } from '@core/reactive/assign';
import type { App } from '@core/services/app';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { ViewState } from '@core/views/view-state';
import { changedValues } from '@data/records/changed-values';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { observable, runInAction } from 'mobx';
import { Changes } from './changes';

/** A field without a default is undefined until it is filled in. */
type DraftValues<Model, Name extends keyof Model, Defaulted> = {
  [Each in Name]: Each extends Defaulted ? Model[Each] : Model[Each] | undefined;
};

interface DraftOptions<Props, Values, Defaults> {
  /**
   * Returns the first values of the fields. They may come from the record to edit, from a record to copy, or from a plain object.
   * Called once.
   */
  from: (props: Props) => Maybe<Partial<Values>>;
  /** Returns values for the fields that are null or undefined in `from`. */
  defaults?: (
    props: Props,
    app: App,
  ) => Defaults & NoInfer<Record<Exclude<keyof Defaults, keyof Values>, never>>;
}

/** A form's own copy of some fields of a record. Extend `draftOf(…)`, which adds a property for each field. */
export class Draft<Props extends object, Values extends object> extends ViewState<Props> {
  /** Reads the present values of the source. */
  readonly #read: () => Values;
  readonly #source: Maybe<object>;
  readonly #values: Values;
  readonly #changes: Changes<Values>;
  /** The values of the source after its last save. */
  #saved: Maybe<Values>;

  constructor(
    app: App,
    props: Props,
    read: () => Values,
    /** The record or object from which the fields are copied. */
    source: Maybe<object>,
  ) {
    super(app, props);
    this.#read = read;
    this.#source = source;
    const initial = read();
    this.#values = observable({ ...initial }, undefined, { deep: false });
    this.#changes = new Changes(() => this.values);

    for (const name in initial) {
      if (name in this) throw new Error(`The draft has a member "${name}" besides the field of that name`);

      Object.defineProperty(this, name, {
        get: () => this.#values[name],
        set: (value: Values[typeof name]) => {
          runInAction(() => (this.#values[name] = value));
        },
      });
    }
  }

  /** All the fields, as they are now. */
  get values(): Values {
    return { ...this.#values };
  }

  /**
   * Returns the values to save in this record: every field for a new one, and only the fields that were edited here for a saved
   * one. So if a colleague has changed another field meanwhile, their value stays.
   */
  changesTo(record: { readonly isNew: boolean }): Partial<Values> {
    if (record === this.#source) this.#saved = this.values;

    return this.#changes.to(record);
  }

  /** Returns whether this record still lacks any of the user's changes. Use it to save only the changed rows of a list. */
  hasEditsFor(record: { readonly isNew: boolean } & Readonly<Record<keyof Values, unknown>>): boolean {
    return record.isNew || !isEmptyObject(changedValues(record, this.#changes.edits));
  }

  /** Called after a save, for a form that stays open. Its fields then also show what colleagues have changed. */
  settle(): void {
    const saved = this.#saved;
    if (!saved) return;

    runInAction(() => {
      const present = this.#read();
      const edited = changedValues(saved, this.values);
      this.#saved = null;
      Object.assign(this.#values, present);
      this.#changes.settle();
      Object.assign(this.#values, edited);
    });
  }
}

/**
 * The base class of a form that changes its record only when it is saved. Name the fields once. Each becomes an observable
 * property with the type that it has on the record.
 *
 *     class NoteForm extends draftOf('note', ['title', 'authorId'], { from: ({ note }: Props) => note }) {}
 */
export function draftOf<
  Type extends RecordName,
  Name extends keyof WritableValues<RecordOf<Type>> & keyof RecordOf<Type>,
  Props extends object,
  const Defaults extends Partial<Pick<RecordOf<Type>, Name>> = {},
>(
  type: Type,
  names: readonly Name[],
  options: DraftOptions<Props, Pick<RecordOf<Type>, NoInfer<Name>>, Defaults>,
): new (
  app: App,
  props: Props,
) => Draft<Props, DraftValues<RecordOf<Type>, Name, keyof Defaults>> &
  DraftValues<RecordOf<Type>, Name, keyof Defaults>;
export function draftOf(
  _type: string,
  names: readonly string[],
  { from, defaults }: DraftOptions<object, Record<string, unknown>, Record<string, unknown>>,
): unknown {
  return class extends Draft<object, object> {
    constructor(app: App, props: object) {
      const [source, fallback] = [from(props), defaults?.(props, app)];
      const valueOf = (name: string) => source?.[name] ?? fallback?.[name] ?? source?.[name];

      super(app, props, () => Object.fromEntries(names.map((name) => [name, valueOf(name)])), source);
    }
  };
}
