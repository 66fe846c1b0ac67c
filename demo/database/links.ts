// A link is stored once, on a to-one side where there is one. The other side is read through an index,
// so the two can never disagree.
import type { Relationship } from '../schema/resource-type';
import type { Row, RowHost } from './row';
import { handlesIn } from './table';

export function linkedRows(db: RowHost, row: Row, relationship: Relationship): Row[] {
  const own = handlesIn(row.stored, relationship.key).flatMap((handle) => db.rowAt(handle) ?? []);
  if (!relationship.inverse || (!relationship.isMany && own.length > 0)) return own;

  const rowsPointingBack = rowsPointingAt(db, row, relationship);
  return own.length === 0 ? rowsPointingBack : [...new Set([...own, ...rowsPointingBack])];
}

/** Links the row to others. Returns the handles that the row itself stores. The other links are stored at their targets. */
export function linkTo(db: RowHost, row: Row, relationship: Relationship, value: unknown): string[] {
  const handles = [value ?? []].flat().map((link) => handleOf(db, row, relationship, link));
  const { key, inverse, isMany } = relationship;
  if (!isMany && handles.length > 1) throw new Error(`"${key}" of "${row.type}" takes one row`);
  if (!inverse) return handles;

  for (const other of rowsPointingAt(db, row, relationship)) {
    if (!handles.includes(other.handle)) unlink(db, other, inverse, row);
  }

  return handles.filter((handle) => {
    const target = db.rowAt(handle);
    const inverseRelationship = target?.schema.relationships.get(inverse);
    if (!target || !inverseRelationship || inverseRelationship.isMany) return true;

    // Each target can have only one partner.
    for (const formerPartner of rowsPointingAt(db, target, inverseRelationship))
      if (formerPartner !== row) unlink(db, formerPartner, key, target);
    writeHandles(db, target, inverse, [row.handle]);
    return !isMany;
  });
}

function rowsPointingAt(db: RowHost, row: Row, { target, inverse }: Relationship): Row[] {
  const rows: Row[] = [];
  if (!inverse) return rows;

  for (const { type, relationships } of db.schema.family(target)) {
    if (!relationships.has(inverse)) continue;

    for (const id of db.tables.of(type).idsPointingAt(inverse, row.handle)) rows.push(db.get(type, id));
  }
  return rows.length > 1 ? rows.sort(byId) : rows;
}

export function byId(a: Row, b: Row): number {
  return Number(a.id) - Number(b.id) || 0;
}

function unlink(db: RowHost, row: Row, key: string, linked: Row): void {
  const remaining = handlesIn(row.stored, key).filter((handle) => handle !== linked.handle);
  writeHandles(db, row, key, remaining);
}

function writeHandles(db: RowHost, row: Row, key: string, handles: readonly string[]): void {
  db.tables.write(row.type, row.id, { ...row.stored, [key]: handles });
}

/** An id or a reference may name a row that a later seed adds. */
function handleOf(db: RowHost, row: Row, { key, target }: Relationship, link: unknown): string {
  if (typeof link === 'object' && link !== null && 'handle' in link) return String(link.handle);

  if (typeof link === 'string' || typeof link === 'number') {
    const { schema } = db;
    const [first = '', second] = String(link).split('|');
    const isBareId = second === undefined;

    // Each member of an abstract type has ids of its own, so an id without its type would be ambiguous.
    const isAbstract = schema.find(target)?.isAbstract ?? schema.family(target).length > 0;
    const type = isBareId ? !isAbstract && target : schema.findBySpelling(first)?.type;
    const id = second ?? first;
    if (type) return db.find(type, id)?.handle ?? `${type}/${id}`;
  }

  throw new Error(`"${key}" of "${row.type}" needs a row or a reference, not ${JSON.stringify(link)}`);
}
