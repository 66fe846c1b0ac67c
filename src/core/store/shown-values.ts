import { isReceived, type Link, Members } from './links';
import type { RecordNode } from './record-node';
import type { Field } from './record-schema';

/**
 * What the open forms show: the server's values as they were when each was opened. A form may hold a copy of them while its record
 * follows colleagues, and what the user has changed is then the difference from that copy. Only what has been replaced since is
 * kept here, so an open form costs nothing.
 */
export class ShownValues {
  readonly #open = new Set<object>();
  /** Stays for the submit of a form that has been left. */
  readonly #replaced = new WeakMap<object, Map<RecordNode, Map<Field, unknown>>>();

  /** `form` shows what is held now. Returns what to call when it closes. */
  begin(form: object): () => void {
    this.#open.add(form);
    this.#replaced.set(form, new Map());
    return () => this.#open.delete(form);
  }

  /** What the form shows of a field. */
  of(node: RecordNode, field: Field, form: object | undefined): unknown {
    const fields = form && this.#replaced.get(form)?.get(node);
    return fields?.has(field) ? fields.get(field) : node.saved[field.slot];
  }

  /** Called before a value of the server's is replaced. */
  noteReplaced(node: RecordNode, field: Field): void {
    const value = node.saved[field.slot];
    // What was not known cannot have been copied.
    if (!isReceived(value as Link)) return;

    for (const form of this.#open) {
      const nodes = this.#replaced.get(form);
      const fields = nodes?.get(node) ?? new Map<Field, unknown>();
      if (fields.has(field)) continue;
      nodes?.set(node, fields.set(field, value instanceof Members ? Members.copyOf(value) : value));
    }
  }

  /** What is held now has been saved in the form, or was told to its user. */
  noteKnown(form: object | undefined, node: RecordNode, fields: readonly Field[]): void {
    const replaced = form && this.#replaced.get(form)?.get(node);
    for (const field of fields) replaced?.delete(field);
  }
}
