import type { RecordNode } from './record-node';
import type { AttributeField } from './record-schema';
import type { SentRequest } from './write-history';

/** Gives the values from a save to the light copies and the full record of the same resource. Their unsaved edits stay. */
export function shareSavedValues(
  node: RecordNode,
  settled: readonly AttributeField[],
  edited: readonly AttributeField[],
  request: SentRequest,
  twins = node.cache.twinsOf(node),
): void {
  const { cache } = node;

  for (const twin of twins) {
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

    // A list that was loaded during the save may still have the old values.
    cache.history.forgetOlder(twin, written, request);
    cache.push([resource], request);
    cache.history.noteSaved(twin, written, request);
    for (const field of written) twin.noteOwn(field);
  }
}

/**
 * Compares by the server's key, because a copy may have another name for the attribute. A copy that converts the
 * value differently does not match.
 */
export function isSameAttribute(a: AttributeField, b: AttributeField): boolean {
  return a.wireKey === b.wireKey && a.declared.transform === b.declared.transform && !a.declared.clientOnly;
}
