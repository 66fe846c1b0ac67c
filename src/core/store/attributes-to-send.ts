import type { RecordNode } from './record-node';
import type { AttributeField } from './record-schema';

/**
 * Returns the attributes that a save sends. A new record sends all of them. An update sends only the edited ones and those that
 * must go with them, so that it does not undo a colleague's changes.
 */
export function attributesToSend(
  { id, saved, schema: { attributes } }: RecordNode,
  edited: ReadonlySet<AttributeField>,
): readonly AttributeField[] {
  if (!id) return attributes;

  const isDue = (field: AttributeField) => {
    const { sent } = field.declared;
    const value = saved[field.slot];
    return (
      edited.has(field) || (sent === 'whileOn' && value === true) || (sent === 'whileOff' && value === false)
    );
  };
  const due = new Set(attributes.filter(isDue));
  const groups = new Set([...due].flatMap(({ declared }) => declared.sentWith ?? []));

  return attributes.filter((field) => due.has(field) || groups.has(field.declared.sentWith ?? ''));
}
