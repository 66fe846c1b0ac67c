import { Members } from './links';
import type { RecordNode } from './record-node';
import type { RelationshipField } from './relationship-field';

/** A loaded record that a newer response no longer names among its owner's. */
export interface Departure {
  readonly member: RecordNode;
  readonly owner: RecordNode;
}

/** Whether a to-one of this record points at `owner`, or at a light copy of it. */
export function pointsAt(node: RecordNode, owner: RecordNode): boolean {
  return node.schema.relationships.some((field) => {
    if (field.kind !== 'belongsTo') return false;
    const target = node.savedLink(field) as RecordNode | null | undefined;

    return target?.id === owner.id && target.schema.resource === owner.schema.resource;
  });
}

/**
 * The owner's own records that are missing from the new members of a to-many. One that does not point back, such as
 * a material that many plans use, has merely been taken off the list.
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
