import { isReceived, type Link, Members } from './links';
import type { RecordNode } from './record-node';
import type { Field } from './record-schema';

/**
 * Remembers what each open form shows. Example: a form copies the title "Elm". A poll then brings "Oak", but the form still
 * shows "Elm". If its user now saves "Ash", the store must know that they have never seen "Oak".
 *
 * It keeps only values that were replaced while the form was open.
 */
export class ShownValues {
  readonly #open = new Set<object>();
  /** Weak keys, because a form may still submit after its user has left it. */
  readonly #replaced = new WeakMap<object, Map<RecordNode, Map<Field, unknown>>>();

  /** Call this when a form opens: it shows the present values. Call the returned function when the form closes. */
  begin(form: object): () => void {
    this.#open.add(form);
    this.#replaced.set(form, new Map());
    return () => this.#open.delete(form);
  }

  of(node: RecordNode, field: Field, form: object | undefined): unknown {
    const fields = form && this.#replaced.get(form)?.get(node);
    return fields?.has(field) ? fields.get(field) : node.saved[field.slot];
  }

  noteReplaced(node: RecordNode, field: Field): void {
    const value = node.saved[field.slot];
    // A value that was not loaded cannot have been in the form.
    if (!isReceived(value as Link)) return;

    for (const form of this.#open) {
      const nodes = this.#replaced.get(form);
      const fields = nodes?.get(node) ?? new Map<Field, unknown>();
      if (fields.has(field)) continue;
      nodes?.set(node, fields.set(field, value instanceof Members ? Members.copyOf(value) : value));
    }
  }

  /** Notes that the form's user has seen the present values of these fields. */
  noteKnown(form: object | undefined, node: RecordNode, fields: readonly Field[]): void {
    const replaced = form && this.#replaced.get(form)?.get(node);
    for (const field of fields) replaced?.delete(field);
  }
}
