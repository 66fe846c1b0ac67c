import type { WritableValues } from '@core/reactive/assign';
import { isSameValue } from '@core/reactive/is-same-value';
import type { App } from '@core/services/app';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { ViewState } from '@core/views/view-state';
import { changedValues } from '@data/records/changed-values';
import type { Maybe } from '@lib/values/presence';
import { observable, runInAction } from 'mobx';

/** A field without a default is undefined until it is filled in. */
type DraftValues<Model, Name extends keyof Model, Defaulted> = {
  [Each in Name]: Each extends Defaulted ? Model[Each] : Model[Each] | undefined;
};

interface DraftOptions<Props, Values, Defaults> {
  /** What the fields start from: the record to edit, one to copy, or plain values. Read once. */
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
  readonly #edited = observable.set<string>();
  #initial: Values;
  /** The fields as they were when the source was last saved. */
  #saved: Maybe<Values>;

  constructor(
    app: App,
    props: Props,
    read: () => Values,
    /** What the fields are copied from. */
    source: Maybe<object>,
  ) {
    super(app, props);
    this.#read = read;
    this.#source = source;
    this.#initial = read();
    this.#values = observable({ ...this.#initial }, undefined, { deep: false });

    for (const name in this.#initial) {
      if (name in this) throw new Error(`The draft has a member "${name}" besides the field of that name`);

      Object.defineProperty(this, name, {
        get: () => this.#values[name],
        set: (value: Values[typeof name]) => {
          this.#write(name, value);
        },
      });
    }
  }

  /** All the fields, as they are now. */
  get values(): Values {
    return { ...this.#values };
  }

  /**
   * What to save in this record. A new one gets all the fields. A saved one gets those that were edited here, unless they were
   * put back, so that a field which somebody else has changed meanwhile is not written back.
   */
  changesTo(record: { readonly isNew: boolean } & Readonly<Record<keyof Values, unknown>>): Partial<Values> {
    if (record.isNew) return this.values;

    const changes = {
      ...changedValues(this.#initial, this.values),
      ...changedValues(record, this.values),
      // An earlier try that got no response may have been saved, so what is put back since then is a change too.
      ...changedValues(this.#saved ?? this.#initial, this.values),
    };
    for (const name in changes) if (!this.#edited.has(name)) delete changes[name];
    if (record === this.#source) this.#saved = this.values;

    return changes;
  }

  /** Whether this record lacks something that was edited here, as a row asks that is saved together with others. */
  hasEditsFor(record: { readonly isNew: boolean } & Readonly<Record<keyof Values, unknown>>): boolean {
    return (
      record.isNew || Object.keys(changedValues(record, this.values)).some((name) => this.#edited.has(name))
    );
  }

  /**
   * After a save of its record, for a form that stays open. What was saved is no edit any more, and would otherwise be
   * written back over a colleague's next change. The fields show what others have made of them.
   */
  settle(): void {
    const saved = this.#saved;
    if (!saved) return;

    runInAction(() => {
      this.#saved = null;
      this.#initial = this.#read();

      for (const name in this.#initial) {
        if (!Object.is(this.#values[name], saved[name])) continue;

        this.#edited.delete(name);
        this.#values[name] = this.#initial[name];
      }
    });
  }

  #write<Name extends keyof Values & string>(name: Name, value: Values[Name]): void {
    runInAction(() => {
      if (!isSameValue(this.#values[name] ?? null, value ?? null)) this.#edited.add(name);
      this.#values[name] = value;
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
