import { _isComputingDerivation, createAtom, type IAtom, runInAction } from 'mobx';
import { isSameJson } from './is-same-json';
import type { Link } from './links';
import type { RecordCache } from './record-cache';
import type { AttributeField, Field, RecordSchema } from './record-schema';
import type { RelationshipField } from './relationship-field';
import type { Meta, ResourceData } from './resource-data';
import type { StoreRecord } from './store-record';

/** Views can observe these besides the fields. `#presence` is the record's id, and whether it is loaded. */
type Aspect = '#presence' | '#status' | '#edits' | '#meta';

const NO_META: Meta = Object.freeze({});

/** A `whenSet` value asks the server for something. So it is an edit, even if it equals the saved value. */
function isRequest({ declared }: AttributeField, value: unknown): boolean {
  return declared.sent === 'whenSet' && value !== null && value !== undefined;
}

/** Whether an edit is merged with a colleague's changes. Otherwise it replaces them. */
function isMerged(field: Field): boolean {
  return field.kind === 'hasMany' || (field.kind === 'attribute' && field.declared.merge !== undefined);
}

/** Compares what a save would send. A form's "" equals null. */
function isSameEntry(field: Field, a: unknown, b: unknown): boolean {
  const [first, second] = [a, b].map((value) => {
    if (value === undefined || value === null || value === '') return null;
    return field.kind === 'attribute' ? field.declared.transform.serialize(value) : value;
  });
  return isSameJson(first, second);
}

interface Unconfirmed {
  form: object | undefined;
  values: readonly unknown[];
  /** False once another form was saved, because `saved` is the server's value again. */
  isInDoubt: boolean;
}

/**
 * A resource in the store. It has a record while the resource is loaded. Without a record, it is only the target of a link.
 *
 * A field can have several values:
 *
 * | | |
 * |---|---|
 * | `saved` | the server's value; `undefined` if it was not loaded |
 * | `edits`, `localLinks` | the user's unsaved value |
 * | `#seen` | the value that the user saw before they edited it |
 * | `#known` | the last value that was saved here, or that the user has read in a warning |
 * | `#unconfirmed` | the values that were sent without a response. The server may have one of them |
 * | `cache.shown` | the value that an open form still shows |
 */
export class RecordNode {
  record: StoreRecord | undefined = undefined;
  saved: unknown[] = [];
  meta = NO_META;
  links: Record<string, string> | undefined = undefined;

  edits: Map<string, unknown> | undefined = undefined;
  localLinks: Map<string, Link> | undefined = undefined;
  /** The types that were set for polymorphic relationships whose id is still missing. */
  pendingTypes: Map<string, RecordSchema> | undefined = undefined;
  /** Set while `saveValues` writes its values. All of them count as edits, also equal ones. */
  given: { readonly names: Set<string>; readonly form: object | undefined } | undefined = undefined;
  #seen: Map<Field, unknown> | undefined = undefined;
  #known: Map<Field, unknown> | undefined = undefined;
  #unconfirmed: Map<Field, Unconfirmed> | undefined = undefined;
  /** The last result of each to-many. While a list is unchanged, readers get the same array. */
  lastLists: Map<string, readonly StoreRecord[]> | undefined = undefined;

  isDeleted = false;
  /** Set if the record has left the store. This node then holds the record's last values. */
  fate: 'unloaded' | 'destroyed' | undefined = undefined;
  /** The record was unloaded on purpose, so views do not fetch it again. */
  wasUnloaded = false;
  loadsUnderWay = 0;
  savesUnderWay = 0;

  #atoms: Map<string, IAtom> | undefined = undefined;
  #defaults: Map<string, unknown> | undefined = undefined;

  /** A new record's id is empty. */
  constructor(
    readonly cache: RecordCache,
    public schema: RecordSchema,
    public id: string,
  ) {}

  observe(what: Field | Aspect): void {
    if (!_isComputingDerivation()) return;

    const name = typeof what === 'string' ? what : what.name;
    let atom = this.#atoms?.get(name);
    if (!atom) (this.#atoms ??= new Map()).set(name, (atom = createAtom(name)));
    atom.reportObserved();
  }

  notify(what: Field | Aspect): void {
    this.#atoms?.get(typeof what === 'string' ? what : what.name)?.reportChanged();
  }

  notifyAll(): void {
    this.#atoms?.forEach((atom) => atom.reportChanged());
  }

  read(name: string): unknown {
    const field = this.schema.fields.get(name) as AttributeField;
    this.observe(field);
    return this.#withDefault(field, this.rawValue(field));
  }

  /** The edit or the saved value, without a default. */
  rawValue(field: AttributeField): unknown {
    const edit = this.edits?.get(field.name);
    return edit === undefined ? this.saved[field.slot] : edit;
  }

  savedValue(field: AttributeField): unknown {
    return this.#withDefault(field, this.saved[field.slot]);
  }

  write(name: string, newValue: unknown): void {
    const field = this.schema.fields.get(name) as AttributeField;
    this.given?.names.add(name);
    const current = this.rawValue(field);
    // To clear a value on the server, a save must send null. `undefined` would be left out.
    const value = newValue === undefined && current !== undefined ? null : newValue;
    if (Object.is(current, value) && !this.given && !this.#mustSend(field, value)) return;

    runInAction(() => {
      if (field.declared.clientOnly) {
        this.saved[field.slot] = value;
      } else {
        if (!this.edits?.has(name) || isSameJson(current, this.saved[field.slot])) this.beginEdit(field);
        (this.edits ??= new Map()).set(name, value);
        this.dropSettledEdits();
        this.notify('#edits');
      }
      this.notify(field);
    });
  }

  /** Drops edits that equal the saved value. Not during a save, which may still change that value. */
  dropSettledEdits(): void {
    if (!this.edits || this.savesUnderWay > 0) return;

    for (const [name, value] of this.edits) {
      const field = this.schema.fields.get(name) as AttributeField;
      if (!isSameJson(value, this.saved[field.slot]) || this.#mustSend(field, value)) continue;

      this.edits.delete(name);
      this.notify('#edits');
      if (value !== this.saved[field.slot]) this.notify(field);
    }
  }

  dropEdit(field: AttributeField): void {
    if (!this.edits?.delete(field.name)) return;
    this.notify(field);
    this.notify('#edits');
  }

  /** Remembers the value that the user sees before an edit. */
  beginEdit(field: Field): void {
    this.#setSeen(field, this.cache.shown.of(this, field, this.given?.form));
  }

  replace(field: Field, value: unknown): void {
    this.cache.shown.noteReplaced(this, field);
    this.saved[field.slot] = value;
  }

  /**
   * Returns the value that a save sends. If the field can be merged, this includes colleagues' changes. If an earlier try got no
   * response, the server may have its value. Then parts that the user has removed since are removed from that, too.
   */
  valueToSend(field: AttributeField, form: object | undefined): unknown {
    const value = this.rawValue(field);
    const saved = this.saved[field.slot];
    const { merge } = field.declared;
    if (!merge || saved === undefined) return value;

    return [this.#seen?.get(field), ...this.unconfirmedValues(field, form)].reduce(
      (present, before) => merge(before, value, present),
      saved,
    );
  }

  /** The edited fields in which a save could replace a colleague's value. */
  contestedFields(only?: ReadonlySet<string>): Field[] {
    return [...this.schema.fields.values()].filter((field) => {
      if (only && !only.has(field.name)) return false;
      if (!this.id || !this.#isEdited(field) || field.declared.readOnly || field.declared.clientOnly)
        return false;

      const isAsked = field.kind === 'attribute' && isRequest(field, this.rawValue(field));
      return isMerged(field) || (!isAsked && this.#seen?.get(field) !== undefined);
    });
  }

  /** Drops edits that the user has undone. Otherwise they could replace a colleague's value. */
  dropUntouchedEdits(): void {
    for (const field of this.contestedFields()) {
      const isPutBack = isSameEntry(field, this.#seen?.get(field), this.#editOf(field));
      if (isPutBack && !this.hasUnconfirmed(field)) this.cache.rollback(this, field);
    }
  }

  /** Returns the edits that would replace a colleague's value, so that the user can be told. The next save then replaces it. */
  tellOvertakenEdits(only?: ReadonlySet<string>): Field[] {
    return this.contestedFields(only).filter((field) => {
      const saved = this.saved[field.slot];
      // To-manys are merged. If a colleague has only cleared the value, the user may fill it.
      if (field.kind === 'hasMany' || isSameEntry(field, saved, null)) return false;

      const merge = field.kind === 'attribute' ? field.declared.merge : undefined;
      const edited = this.#editOf(field);
      const agrees = (seen: unknown) => {
        if (!merge) return isSameEntry(field, seen, saved);
        const clashes = new Set<string>();
        merge(seen, edited, saved, clashes);
        return clashes.size === 0;
      };
      const sent = this.hasUnconfirmed(field) ? (this.#unconfirmed?.get(field)?.values ?? []) : [];
      const seen = [this.#seen?.get(field), this.#known?.get(field), ...sent].filter((v) => v !== undefined);
      if (seen.length === 0 || seen.some(agrees) || isSameEntry(field, edited, saved)) return false;

      if (!merge) this.#setSeen(field, saved);
      (this.#known ??= new Map()).set(field, saved);
      return true;
    });
  }

  /** Lets the next save replace colleagues' values without a warning. */
  overruleOthers(only?: ReadonlySet<string>): void {
    for (const field of this.contestedFields(only)) if (!isMerged(field)) this.#setSeen(field, undefined);
  }

  /** Call this after a save. Otherwise, open forms would take the saved value for a colleague's. */
  noteOwn(field: Field, form?: object): void {
    const unconfirmed = this.#unconfirmed?.get(field);
    // Another form can still take back what it has sent.
    if (form && unconfirmed?.form && unconfirmed.form !== form) unconfirmed.isInDoubt = false;
    else this.#unconfirmed?.delete(field);
    (this.#known ??= new Map()).set(field, this.saved[field.slot]);
  }

  noteUnconfirmed(field: Field, value: unknown, form: object | undefined): void {
    const values = [...this.unconfirmedValues(field, form), value];
    (this.#unconfirmed ??= new Map()).set(field, { form, values, isInDoubt: true });
  }

  /** The values that this form has sent without a response. Other forms do not know them, so their saves must not remove them. */
  unconfirmedValues(field: Field, form: object | undefined): readonly unknown[] {
    const unconfirmed = this.#unconfirmed?.get(field);
    return unconfirmed?.form === form ? (unconfirmed?.values ?? []) : [];
  }

  /** After a lost response, the server may have another value than `saved`. So any value is an edit. */
  hasUnconfirmed(field: Field): boolean {
    return this.#unconfirmed?.get(field)?.isInDoubt ?? false;
  }

  /** Turns a sent edit into the saved value. A later edit stays. */
  commitEdit(field: AttributeField, edited: unknown, sent: unknown, form: object | undefined): void {
    this.replace(field, sent);
    this.cache.shown.note(form, this, field, edited);

    if (Object.is(this.edits?.get(field.name), edited)) this.edits?.delete(field.name);
    this.notify(field);
    this.notify('#edits');
  }

  /** Call this for an edit that was made during a save. Its user has seen the value that the save sent. */
  continueEdit(field: Field, edited = this.saved[field.slot]): void {
    this.#setSeen(field, isMerged(field) ? edited : this.saved[field.slot]);
  }

  #mustSend(field: AttributeField, value: unknown): boolean {
    return this.hasUnconfirmed(field) || isRequest(field, value);
  }

  #isEdited(field: Field): boolean {
    return field.kind === 'attribute'
      ? (this.edits?.has(field.name) ?? false)
      : this.cache.linkEdits.has(this, field);
  }

  #editOf(field: Field): unknown {
    return field.kind === 'attribute' ? this.rawValue(field) : this.link(field);
  }

  #setSeen(field: Field, value: unknown): void {
    (this.#seen ??= new Map()).set(field, value);
  }

  /** Merges a response's attributes, links and meta into the server's values. Equal values notify nobody. */
  merge({ attributes, links, meta }: ResourceData): void {
    for (const field of this.schema.attributes) {
      const value = attributes[field.name];
      const saved = this.saved[field.slot];
      if (value === undefined || isSameJson(value, saved)) continue;
      // Every response creates new objects for custom values, so compare their contents.
      if (field.declared.valueKind === 'custom' && saved && isSameEntry(field, value, saved)) continue;

      this.replace(field, value);
      this.notify(this.edits?.has(field.name) ? '#edits' : field);
    }
    this.dropSettledEdits();

    if (links) this.links = this.links ? { ...this.links, ...links } : links;
    if (meta) this.mergeMeta(meta);
  }

  mergeMeta(meta: Meta): void {
    const changes = Object.entries(meta).filter(([key, value]) => !isSameJson(value, this.meta[key]));
    if (changes.length === 0) return;

    this.meta = { ...this.meta, ...Object.fromEntries(changes) };
    this.notify('#meta');
  }

  savedLink(field: RelationshipField): Link {
    return this.saved[field.slot] as Link;
  }

  link(field: RelationshipField): Link {
    return this.localLinks?.has(field.name) ? this.localLinks.get(field.name) : this.savedLink(field);
  }

  /** Keeps only the relationships, because other records still point here. */
  forgetValues(): void {
    for (const field of this.schema.attributes) this.saved[field.slot] = undefined;
    this.record = this.edits = this.pendingTypes = this.lastLists = this.#defaults = undefined;
    this.meta = NO_META;
    this.isDeleted = false;
  }

  #withDefault(field: AttributeField, value: unknown): unknown {
    if (value !== undefined && value !== null) return value;

    const { default: fallback, valueKind } = field.declared;
    if (fallback === undefined) return value;
    if (value === null && valueKind !== 'list') return valueKind === 'boolean' ? false : null;
    if (typeof fallback !== 'function') return fallback;

    this.#defaults ??= new Map();
    if (!this.#defaults.has(field.name)) this.#defaults.set(field.name, value === null ? [] : fallback());
    return this.#defaults.get(field.name);
  }
}
