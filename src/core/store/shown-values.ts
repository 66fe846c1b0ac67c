import { isReceived, type Link, Members } from './links';
import type { RecordNode } from './record-node';
import type { Field } from './record-schema';

/**
 * Remembers what each open form shows. Example: a form copies the title "Elm". A poll then brings "Oak", but the form still
 * shows "Elm". If its user now saves "Ash", the store must know that they have never seen "Oak".
 *
 * It keeps only values that were replaced or saved while the form was open.
 */
export class ShownValues {
  readonly #open = new Set<object>();
  /** Weak keys, because a form may still submit after its user has left it. */
  readonly #shown = new WeakMap<object, Map<RecordNode, Map<Field, unknown>>>();

  /** Call this when a form opens: it shows the present values. Call the returned function when the form closes. */
  begin(form: object): () => void {
    this.#open.add(form);
    this.#shown.set(form, new Map());
    return () => this.#open.delete(form);
  }

  of(node: RecordNode, field: Field, form: object | undefined): unknown {
    const fields = form && this.#shown.get(form)?.get(node);
    return fields?.has(field) ? fields.get(field) : node.saved[field.slot];
  }

  noteReplaced(node: RecordNode, field: Field): void {
    const value = node.saved[field.slot];
    // A value that was not loaded cannot have been in the form.
    if (!isReceived(value as Link)) return;

    for (const form of this.#open)
      if (!this.#shown.get(form)?.get(node)?.has(field)) this.note(form, node, field, value);
  }

  /** Call this after a save. The form still shows what it has sent, without what colleagues have added to a merged list. */
  note(form: object | undefined, node: RecordNode, field: Field, value: unknown): void {
    const nodes = form && this.#shown.get(form);
    const fields = nodes?.get(node) ?? new Map<Field, unknown>();
    nodes?.set(node, fields.set(field, value instanceof Members ? Members.copyOf(value) : value));
  }
}
