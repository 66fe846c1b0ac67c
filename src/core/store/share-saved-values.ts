import type { RecordNode } from './record-node';
import type { AttributeField } from './record-schema';
import type { Asking } from './write-history';

/**
 * Hands what a save has settled to the other records of the same resource. It arrives as a server's value does,
 * beneath their edits.
 */
export function shareSavedValues(
  node: RecordNode,
  settled: readonly AttributeField[],
  edited: readonly AttributeField[],
  asking: Asking,
): void {
  for (const twin of node.cache.twinsOf(node)) {
    if (!twin.record) continue;

    const attributes: Record<string, unknown> = {};

    for (const field of twin.schema.attributes) {
      const source = settled.find((other) => isSameAttribute(field, other));
      if (source) attributes[field.name] = node.saved[source.slot];
    }

    const written = twin.schema.attributes.filter((field) =>
      edited.some((other) => isSameAttribute(field, other)),
    );
    const resource = { type: twin.schema.name, id: twin.id, attributes, relationships: {} };

    node.cache.push([resource], asking);
    node.cache.history.noteFields(twin, written);
    for (const field of written) twin.noteOwn(field);
  }
}

/** A copy may call it something else, or read the same key as another kind of value. */
function isSameAttribute(a: AttributeField, b: AttributeField): boolean {
  return a.wireKey === b.wireKey && a.declared.transform === b.declared.transform && !a.declared.clientOnly;
}
