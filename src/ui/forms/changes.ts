import { changedValues } from '@data/records/changed-values';
import type { Maybe } from '@lib/values/presence';

/** Knows which values of a form were changed since it was opened. */
export class Changes<Values extends object> {
  #opened: Values;
  /**
   * The fields that were sent in a save. If the user puts one back, it still counts as changed, because the save may have
   * arrived.
   */
  readonly #sent = new Set<string>();

  constructor(private readonly read: () => Values) {
    this.#opened = read();
  }

  /** Returns the changes of only some fields of a form. */
  static of<Form extends object, Name extends keyof Form>(
    form: Form,
    names: readonly Name[],
  ): Changes<Pick<Form, Name>> {
    return new Changes(() => Object.fromEntries(names.map((name) => [name, form[name]])) as Pick<Form, Name>);
  }

  get edits(): Partial<Values> {
    const values = { ...this.read() };
    const changes = changedValues(this.#opened, values);

    for (const name in values) if (!(name in changes || this.#sent.has(name))) delete values[name];
    return values;
  }

  /** Returns the values to save in this record: the changed ones, or all values for a new record. */
  to(record: Maybe<{ readonly isNew: boolean }>): Partial<Values> {
    const { edits } = this;
    for (const name in edits) this.#sent.add(name);

    return record && !record.isNew ? edits : { ...this.read() };
  }

  /** Call this after a save if the form stays open. Its present values then count as unchanged. */
  settle(): void {
    this.#opened = this.read();
    this.#sent.clear();
  }
}
