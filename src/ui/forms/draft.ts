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
  /** Returns the first values of the fields: the record to edit, one to copy, or plain values. Called once. */
  from: (props: Props) => Maybe<Partial<Values>>;
  /** For the fields that are null or undefined there. */
  defaults?: (
    props: Props,
    app: App,
  ) => Defaults & NoInfer<Record<Exclude<keyof Defaults, keyof Values>, never>>;
}

/** A form's own copy of some fields of a record. Extend `draftOf(…)`, which adds a property for each field. */
export class Draft<Props extends object, Values extends object> extends ViewState<Props> {
  /** The fields as the source has them now. */
  readonly #read: () => Values;
  readonly #source: Maybe<object>;
  readonly #values: Values;
  readonly #changes: Changes<Values>;
  /** The fields as they were when the source was last saved. */
  #saved: Maybe<Values>;

  constructor(
    app: App,
    props: Props,
    read: () => Values,
    /** The record or values behind the fields. */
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
   * one. So a field that a colleague has changed meanwhile keeps the colleague's value.
   */
  changesTo(record: { readonly isNew: boolean }): Partial<Values> {
    if (record === this.#source) this.#saved = this.values;

    return this.#changes.to(record);
  }

  /** Whether this record lacks something that was changed here, as a row asks that is saved together with others. */
  hasEditsFor(record: { readonly isNew: boolean } & Readonly<Record<keyof Values, unknown>>): boolean {
    return record.isNew || !isEmptyObject(changedValues(record, this.#changes.edits));
  }

  /** After a save of its record, for a form that stays open. The fields show what others have made of them. */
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
 * The base class of a form that leaves its record alone until it is saved. The fields are named once, and each
 * becomes an observable property with the type that it has on the record.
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
