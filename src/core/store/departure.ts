import { Members } from './links';
import type { RecordNode } from './record-node';
import type { RelationshipField } from './relationship-field';

/** A loaded record that used to be in a list of its owner, and that a newer response leaves out. */
export interface Departure {
  readonly member: RecordNode;
  readonly owner: RecordNode;
}

/** Whether this record belongs to `owner`: one of its to-ones points at the owner, or at a light copy of it. */
export function pointsAt(node: RecordNode, owner: RecordNode): boolean {
  return node.schema.relationships.some((field) => {
    if (field.kind !== 'belongsTo') return false;
    const target = node.savedLink(field) as RecordNode | null | undefined;

    return target?.id === owner.id && target.schema.resource === owner.schema.resource;
  });
}

/**
 * Returns the members that a new response leaves out, if they belong to the owner. Records that do not point back at the owner
 * are skipped: a material that many plans use still exists when one plan drops it.
 */
export function departuresFrom(
  owner: RecordNode,
  field: RelationshipField,
  members: readonly RecordNode[],
): Departure[] {
  const before = owner.savedLink(field);
  if (!(before instanceof Members) || !before.isReceived || before.isExactly(members)) return [];

  const present = new Set(members);
  return [...before]
    .filter((member) => member.record && !present.has(member) && pointsAt(member, owner))
    .map((member) => ({ member, owner }));
}
