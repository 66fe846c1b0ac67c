import type { RecordNode } from './record-node';
import type { AttributeField } from './record-schema';

/** All of a new record's attributes. Of any other, as few as will do, so that what others have saved meanwhile holds. */
export function attributesToSend(node: RecordNode): readonly AttributeField[] {
  const { attributes } = node.schema;
  if (!node.id) return attributes;

  const due = new Set(attributes.filter((field) => isDue(node, field)));
  const groups = new Set([...due].flatMap(({ declared }) => declared.sentWith ?? []));

  return attributes.filter((field) => due.has(field) || groups.has(field.declared.sentWith ?? ''));
}

function isDue(node: RecordNode, field: AttributeField): boolean {
  const { sent } = field.declared;
  if (node.edits?.has(field.name)) return true;

  const value = node.rawValue(field);
  return (sent === 'whileOn' && value === true) || (sent === 'whileOff' && value === false);
}
