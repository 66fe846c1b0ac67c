import { _isComputingDerivation, createAtom, type IAtom, runInAction } from 'mobx';
import { isSameJson } from './is-same-json';
import type { Link } from './links';
import type { RecordCache } from './record-cache';
import type { AttributeField, Field, RecordSchema } from './record-schema';
import type { RelationshipField } from './relationship-field';
import type { Meta, ResourceData } from './resource-data';
import type { StoreRecord } from './store-record';

/** What can be observed besides fields: whether and under which id it is held, its requests, its edits. */
type Aspect = '#presence' | '#status' | '#edits' | '#meta';

const NO_META: Meta = Object.freeze({});

/** A value that asks the server for something is an edit, whatever the field held. */
function isRequest({ declared }: AttributeField, value: unknown): boolean {
  return declared.sent === 'whenSet' && value !== null && value !== undefined;
}

/** Whether an edit is played over what others have made of the value. Any other replaces it. */
function isMerged(field: Field): boolean {
  return field.kind === 'hasMany' || (field.kind === 'attribute' && field.declared.merge !== undefined);
}

/** An equal value may have been made anew from another response. A form holds a null text as "". */
function isSameEntry(field: Field, a: unknown, b: unknown): boolean {
  const [first, second] = [a, b].map((value) => {
    if (value === undefined || value === null || value === '') return null;
    return field.kind === 'attribute' ? field.declared.transform.serialize(value) : value;
  });
  return isSameJson(first, second);
}

/**
 * One resource in the store. A node exists as soon as something points at the resource; it has a record only while the resource is
 * loaded. One field may have several values:
 *
 * | | |
 * |---|---|
 * | `saved` | what the server has, by slot; `undefined` is "not received" |
 * | `edits`, `localLinks` | what the user makes of it; links are edited from either side, and `LinkEdits` keeps them |
 * | `#bases` | of each edit, the value that its user saw before |
 * | `#known` | the last value that was saved here, or that the user was told of |
 * | `#lost` | what was sent without a response: the server may have any of it or none |
 * | `cache.shown` | what an open form still shows |
 */
export class RecordNode {
  record: StoreRecord | undefined = undefined;
  saved: unknown[] = [];
  meta = NO_META;
  links: Record<string, string> | undefined = undefined;

  edits: Map<string, unknown> | undefined = undefined;
  localLinks: Map<string, Link> | undefined = undefined;
  /** Types given to polymorphic relationships that still wait for an id. */
  pendingTypes: Map<string, RecordSchema> | undefined = undefined;
  /** While a save gives it values: their fields, which count as edited whatever they held, and the form behind that save. */
  given: { readonly names: Set<string>; readonly form: object | undefined } | undefined = undefined;
  #bases: Map<Field, unknown> | undefined = undefined;
  #known: Map<Field, unknown> | undefined = undefined;
  #lost: Map<Field, { form: object | undefined; values: readonly unknown[] }> | undefined = undefined;
  /** The list last read of each to-many, so that an unchanged one keeps its identity. */
  lastLists: Map<string, readonly StoreRecord[]> | undefined = undefined;

  isDeleted = false;
  /** Set once its record has left the store; such a node is a private keepsake of that record. */
  fate: 'unloaded' | 'destroyed' | undefined = undefined;
  /** Unloaded on purpose, so not to be fetched again merely because a view reads it. */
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
    return this.#shown(field, this.rawValue(field));
  }

  /** The edit, else the server's value, without any default. */
  rawValue(field: AttributeField): unknown {
    const edit = this.edits?.get(field.name);
    return edit === undefined ? this.saved[field.slot] : edit;
  }

  savedValue(field: AttributeField): unknown {
    return this.#shown(field, this.saved[field.slot]);
  }

  write(name: string, given: unknown): void {
    const field = this.schema.fields.get(name) as AttributeField;
    this.given?.names.add(name);
    const current = this.rawValue(field);
    // Clearing a value has to reach the server, and only null does.
    const value = given === undefined && current !== undefined ? null : given;
    if (Object.is(current, value) && !this.given && !this.#isMeant(field, value)) return;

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

  /** Forgets edits that say what the server says. Not during a save, which may yet change what it says. */
  dropSettledEdits(): void {
    if (!this.edits || this.savesUnderWay > 0) return;

    for (const [name, value] of this.edits) {
      const field = this.schema.fields.get(name) as AttributeField;
      if (!isSameJson(value, this.saved[field.slot]) || this.#isMeant(field, value)) continue;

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

  /** Notes what the user sees before an edit: the server's value, or what the form behind a save still shows. */
  beginEdit(field: Field): void {
    this.#setBase(field, this.cache.shown.of(this, field, this.given?.form));
  }

  /** Puts another value of the server's in place. */
  replace(field: Field, value: unknown): void {
    this.cache.shown.noteReplaced(this, field);
    this.saved[field.slot] = value;
  }

  /**
   * What a save sends: the user's edit, played over what others have made of the value since it began. Where earlier tries of it
   * may have arrived, it is also played over each of them.
   */
  valueToSend(field: AttributeField, form: object | undefined): unknown {
    const value = this.rawValue(field);
    const saved = this.saved[field.slot];
    const { merge } = field.declared;
    if (!merge || saved === undefined) return value;

    return [this.#bases?.get(field), ...this.lostTries(field, form)].reduce(
      (present, before) => merge(before, value, present),
      saved,
    );
  }

  /** The edited fields to which somebody else's change would matter. What was not known cannot have changed. */
  contestedFields(only?: ReadonlySet<string>): Field[] {
    return [...this.schema.fields.values()].filter((field) => {
      if (only && !only.has(field.name)) return false;
      if (!this.id || !this.#isEdited(field) || field.declared.readOnly || field.declared.clientOnly)
        return false;

      const isAsked = field.kind === 'attribute' && isRequest(field, this.rawValue(field));
      return isMerged(field) || (!isAsked && this.#bases?.get(field) !== undefined);
    });
  }

  /** What was put back must not undo what a colleague has made of it. */
  dropUntouchedEdits(): void {
    for (const field of this.contestedFields()) {
      const isPutBack = isSameEntry(field, this.#bases?.get(field), this.#editOf(field));
      if (isPutBack && !this.isUnsure(field)) this.cache.rollback(this, field);
    }
  }

  /** Returns the edits that would replace a colleague's value. The user is told of each once, so the next save replaces it. */
  tellOvertakenEdits(only?: ReadonlySet<string>): Field[] {
    return this.contestedFields(only).filter((field) => {
      const saved = this.saved[field.slot];
      const edited = this.#editOf(field);
      const lost = this.#lost?.get(field)?.values ?? [];
      const seen = [this.#bases?.get(field), this.#known?.get(field), ...lost];

      if (field.kind === 'attribute' && field.declared.merge) {
        const { merge } = field.declared;
        const agrees = (value: unknown) => {
          const clashes = new Set<string>();
          merge(value, edited, saved, clashes);
          return clashes.size === 0;
        };
        if (
          seen.every((value) => value === undefined) ||
          seen.some((value) => value !== undefined && agrees(value))
        )
          return false;
      } else {
        // A to-one that was only emptied may be filled.
        if (field.kind === 'hasMany' || (field.kind === 'belongsTo' && !saved)) return false;
        if ([...seen, edited].some((value) => isSameEntry(field, value, saved))) return false;
        this.#setBase(field, saved);
      }
      (this.#known ??= new Map()).set(field, saved);
      return true;
    });
  }

  /** The edits are to replace whatever others have made of the values meanwhile. */
  overruleOthers(only?: ReadonlySet<string>): void {
    for (const field of this.contestedFields(only)) if (!isMerged(field)) this.#setBase(field, undefined);
  }

  /** Call after a save, so that no open form takes its value for a colleague's. */
  noteOwn(field: Field): void {
    this.#lost?.delete(field);
    (this.#known ??= new Map()).set(field, this.saved[field.slot]);
  }

  noteLost(field: Field, value: unknown, form: object | undefined): void {
    (this.#lost ??= new Map()).set(field, { form, values: [...this.lostTries(field, form), value] });
  }

  /** What this form has sent of a field without a response. Another form does not know of it, so its list must not remove any of it. */
  lostTries(field: Field, form: object | undefined): readonly unknown[] {
    const lost = this.#lost?.get(field);
    return lost?.form === form ? (lost?.values ?? []) : [];
  }

  /** Whether the server may have another value than it is thought to have, so that this one is an edit too. */
  isUnsure(field: Field): boolean {
    return this.#lost?.has(field) ?? false;
  }

  /** The server has accepted an edit, and has it as `sent`. An edit made since the save began stays. */
  commitEdit(field: AttributeField, edited: unknown, sent: unknown): void {
    this.replace(field, sent);

    if (Object.is(this.edits?.get(field.name), edited)) this.edits?.delete(field.name);
    this.notify(field);
    this.notify('#edits');
  }

  /** An edit that outlives a save began with what that save sent. */
  continueEdit(field: Field, edited = this.saved[field.slot]): void {
    this.#setBase(field, isMerged(field) ? edited : this.saved[field.slot]);
  }

  #isMeant(field: AttributeField, value: unknown): boolean {
    return this.isUnsure(field) || isRequest(field, value);
  }

  #isEdited(field: Field): boolean {
    return field.kind === 'attribute'
      ? (this.edits?.has(field.name) ?? false)
      : this.cache.linkEdits.has(this, field);
  }

  #editOf(field: Field): unknown {
    return field.kind === 'attribute' ? this.rawValue(field) : this.link(field);
  }

  #setBase(field: Field, value: unknown): void {
    (this.#bases ??= new Map()).set(field, value);
  }

  /** Merges a response's attributes, links and meta into the server's values. Equal values notify nobody. */
  merge({ attributes, links, meta }: ResourceData): void {
    for (const field of this.schema.attributes) {
      const value = attributes[field.name];
      const saved = this.saved[field.slot];
      if (value === undefined || isSameJson(value, saved)) continue;
      // Each response makes new objects of its own classes.
      if (field.declared.valueKind === 'custom' && saved && isSameEntry(field, value, saved)) continue;

      this.replace(field, value);
      this.notify(this.edits?.has(field.name) ? '#edits' : field);
    }
    this.dropSettledEdits();

    if (links) this.links = this.links ? { ...this.links, ...links } : links;
    if (meta) this.mergeMeta(meta);
  }

  mergeMeta(meta: Meta): void {
    const news = Object.entries(meta).filter(([key, value]) => !isSameJson(value, this.meta[key]));
    if (news.length === 0) return;

    this.meta = { ...this.meta, ...Object.fromEntries(news) };
    this.notify('#meta');
  }

  savedLink(field: RelationshipField): Link {
    return this.saved[field.slot] as Link;
  }

  link(field: RelationshipField): Link {
    return this.localLinks?.has(field.name) ? this.localLinks.get(field.name) : this.savedLink(field);
  }

  /** Back to a bare reference. Relationships stay, since their other sides still point here. */
  forgetValues(): void {
    for (const field of this.schema.attributes) this.saved[field.slot] = undefined;
    this.record = this.edits = this.pendingTypes = this.lastLists = this.#defaults = undefined;
    this.meta = NO_META;
    this.isDeleted = false;
  }

  #shown(field: AttributeField, value: unknown): unknown {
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
