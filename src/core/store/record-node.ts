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

/** The edit of one attribute. */
interface AttributeEdit {
  value: unknown;
  /** What the server's value was when the user began to change it. */
  began: unknown;
}

const NO_META: Meta = Object.freeze({});

/** From this length on, or with a second line, a text is taken for one that several people write. */
const LONG_TEXT = 100;

/** A value that asks the server for something is an edit, whatever the field held. */
function isRequest({ declared }: AttributeField, value: unknown): boolean {
  return declared.sent === 'whenSet' && value !== null && value !== undefined;
}

/** To compare by, since an equal value may have been made anew from another response. */
function wireForm({ declared }: AttributeField, value: unknown): unknown {
  return value === null || value === undefined ? null : declared.transform.serialize(value);
}

/** A form holds a null text as "". */
function isSameEntry(a: unknown, b: unknown): boolean {
  const [first, second] = [a, b].map((value) => (value === '' ? null : (value ?? null)));
  return isSameJson(first, second);
}

/**
 * One resource in the store: the server's values and, apart from them, the local edits. A node exists as
 * soon as something points at the resource; it has a record only while the resource is loaded.
 */
export class RecordNode {
  record: StoreRecord | undefined = undefined;
  /** The server's values, by slot. `undefined` is "not received". */
  saved: unknown[] = [];
  meta = NO_META;
  links: Record<string, string> | undefined = undefined;

  /** Edited attributes. */
  edits: Map<string, AttributeEdit> | undefined = undefined;
  /** Relationships as they stand after local edits, made from either side. `LinkEdits` keeps them. */
  localLinks: Map<string, Link> | undefined = undefined;
  /** Types given to polymorphic relationships that still wait for an id. */
  pendingTypes: Map<string, RecordSchema> | undefined = undefined;
  /** What others have made of a value, in its wire form, once a refused save has told the user of it. */
  #told: Map<string, unknown> | undefined = undefined;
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
  #wireValues: Record<string, unknown> | undefined = undefined;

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
    return edit ? edit.value : this.saved[field.slot];
  }

  savedValue(field: AttributeField): unknown {
    return this.#shown(field, this.saved[field.slot]);
  }

  write(name: string, given: unknown): void {
    const field = this.schema.fields.get(name) as AttributeField;
    const current = this.rawValue(field);
    // Clearing a value has to reach the server, and only null does.
    const value = given === undefined && current !== undefined ? null : given;
    if (Object.is(current, value) && !isRequest(field, value)) return;

    runInAction(() => {
      if (field.declared.clientOnly) {
        this.saved[field.slot] = value;
      } else {
        const earlier = this.edits?.get(name);
        const began = earlier ? earlier.began : this.cache.shown.of(this, field);
        (this.edits ??= new Map()).set(name, { value, began });
        this.dropSettledEdits();
        this.notify('#edits');
      }
      this.notify(field);
    });
  }

  /** Forgets edits that say what the server says. Not during a save, which may yet change what it says. */
  dropSettledEdits(): void {
    if (!this.edits || this.savesUnderWay > 0) return;

    for (const [name, { value }] of this.edits) {
      const field = this.schema.fields.get(name) as AttributeField;
      if (!isSameJson(value, this.saved[field.slot]) || isRequest(field, value)) continue;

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

  /** What a save sends: the user's edit, played over what others have made of the value since it began. */
  valueToSend(field: AttributeField): unknown {
    const edit = this.edits?.get(field.name);
    const saved = this.saved[field.slot];
    const { merge } = field.declared;

    if (!edit || !merge || saved === undefined || isSameJson(edit.began, saved)) return this.rawValue(field);
    return merge(edit.began, edit.value, saved);
  }

  /** The edited lists, objects and long texts, in which several people may have written. A save replaces the whole of each. */
  get editedWholes(): AttributeField[] {
    const isWhole = (value: unknown) =>
      typeof value === 'string'
        ? value.length >= LONG_TEXT || value.includes('\n')
        : typeof value === 'object' && value !== null && !(value instanceof Date);

    return this.schema.attributes.filter(({ name, declared }) => {
      const edit = this.edits?.get(name);
      return edit && !declared.readOnly && (isWhole(edit.value) || isWhole(edit.began));
    });
  }

  /** Those of them that mean something only as a whole, and that somebody else has changed since. Each is named once. */
  takeOvertakenEdits(): AttributeField[] {
    return this.editedWholes.filter((field) => {
      const edit = this.edits?.get(field.name);
      const saved = this.saved[field.slot];
      if (!edit || field.declared.merge || edit.began === undefined) return false;

      const [began, edited, present] = [edit.began, edit.value, saved].map((value) => wireForm(field, value));
      const known = [began, edited, this.#told?.get(field.name)];

      edit.began = saved;
      if (known.some((value) => isSameEntry(value, present))) return false;

      (this.#told ??= new Map()).set(field.name, present);
      return true;
    });
  }

  /** Whether an attribute has the value, or a to-one the id, that the form behind it shows, and no longer the server's. */
  isOutdated(field: Field, value: unknown, type?: unknown): boolean {
    const shown = this.cache.shown.of(this, field);
    if (shown === this.saved[field.slot]) return false;
    if (field.kind === 'attribute') return isSameEntry(value, shown);

    const target = shown as RecordNode | null;
    return isSameEntry(value, target?.id) && (!type || type === target?.schema.resource);
  }

  /** The user has saved it, be it outside the form that is open, so it is no news to them. */
  noteOwn(field: Field): void {
    const saved = this.saved[field.slot];
    (this.#told ??= new Map()).set(field.name, field.kind === 'attribute' ? wireForm(field, saved) : saved);
  }

  /** The server has accepted an edit, and has it as `sent`. An edit made since the save began stays. */
  commitEdit(field: AttributeField, edited: unknown, sent: unknown): void {
    this.cache.shown.noteReplaced(this, field);
    this.saved[field.slot] = sent;
    this.noteOwn(field);
    if (this.#wireValues) this.#wireValues[field.name] = undefined;

    if (Object.is(this.edits?.get(field.name)?.value, edited)) this.edits?.delete(field.name);
    this.notify(field);
    this.notify('#edits');
  }

  /** An edit that outlives a save began with what that save sent. */
  continueEdit(field: AttributeField, edited: unknown): void {
    const edit = this.edits?.get(field.name);
    if (edit) edit.began = field.declared.merge ? edited : this.saved[field.slot];
  }

  /** Merges a response's attributes, links and meta into the server's values. Equal values notify nobody. */
  merge({ attributes, wireValues, links, meta }: ResourceData): void {
    for (const field of this.schema.attributes) {
      const value = attributes[field.name];
      if (value === undefined || isSameJson(value, this.saved[field.slot])) continue;

      const wire = wireValues?.[field.name];
      if (wire !== undefined && isSameJson(wire, this.#wireValues?.[field.name])) continue;

      this.cache.shown.noteReplaced(this, field);
      this.saved[field.slot] = value;
      this.notify(this.edits?.has(field.name) ? '#edits' : field);
    }
    this.dropSettledEdits();

    if (wireValues) this.#wireValues = { ...this.#wireValues, ...wireValues };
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
    this.record =
      this.edits =
      this.pendingTypes =
      this.lastLists =
      this.#defaults =
      this.#wireValues =
        undefined;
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
