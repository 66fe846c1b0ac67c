// Reads and changes relationships as records and ids. The store itself uses nodes.
import { raiseUnhandled } from '@core/tasks/failure-reporter';
import { isInRun } from '@core/tasks/run';
import { _isComputingDerivation, runInAction } from 'mobx';
import { isReceived, isSameList, Members, nodesOf } from './links';
import type { RecordNode } from './record-node';
import type { RecordSchema } from './record-schema';
import type { RelationshipField } from './relationship-field';
import { NODE, type StoreRecord } from './store-record';

export type Related = StoreRecord | readonly StoreRecord[] | null;

/** Returns the related nodes, whether they are loaded or not. */
export function relatedNodes(node: RecordNode, field: RelationshipField): RecordNode[] {
  node.observe(field);
  const nodes = nodesOf(node.link(field));
  for (const related of nodes) related.observe('#presence');
  return nodes;
}

/** Returns the related records that are loaded, and fetches nothing. */
export function peekRelated(node: RecordNode, field: RelationshipField): Related {
  const nodes = relatedNodes(node, field);
  if (field.kind === 'belongsTo') return nodes[0]?.record ?? null;

  const records = nodes.map(({ record }) => record).filter((record) => record !== undefined);
  const last = node.lastLists?.get(field.name);
  if (last && isSameList(last, records)) return last;

  (node.lastLists ??= new Map()).set(field.name, records);
  return records;
}

/**
 * Raises an error if a task reads a list that was never loaded, because it would look empty: a shift with a time card would
 * seem to have none. Only in development and in tests. The task goes on.
 */
export function expectLoaded(node: RecordNode, field: RelationshipField): void {
  if (!import.meta.env.DEV || !isInRun() || _isComputingDerivation()) return;

  const { sync, clientOnly } = field.declared;
  const isList = field.kind === 'hasMany' && !sync && !clientOnly;
  if (isList && node.id && !node.fate && !isReceived(node.link(field)))
    raiseUnhandled(
      new Error(`${node.schema.name} ${node.id} came without its ${field.name}: include or \`load\` them`),
    );
}

/** Returns the related records that are loaded. If a view reads them, the missing ones are fetched after the render. */
export function readRelated(node: RecordNode, field: RelationshipField): Related {
  expectLoaded(node, field);
  const { sync, clientOnly } = field.declared;
  if (!sync && !clientOnly && !node.fate && _isComputingDerivation()) node.cache.onDemand(node, field);
  return peekRelated(node, field);
}

export function setRelated(node: RecordNode, field: RelationshipField, value: Related | undefined): void {
  runInAction(() => {
    const given = [value ?? []].flat().flatMap((record) => node.cache.nodeToLink(record[NODE]) ?? []);
    // The caller cannot see members that are not loaded, so the new list keeps them.
    const inForm = field.kind === 'hasMany' ? nodesOf(node.cache.linkEdits.linkInForm(node, field)) : [];
    const unseen = inForm.filter(({ record }) => !record);

    node.pendingTypes?.delete(field.name);
    setNodes(node, field, [...given, ...unseen]);
  });
}

export function relatedId(node: RecordNode, field: RelationshipField): string | null {
  return relatedNodes(node, field)[0]?.id || null;
}

export function setRelatedId(
  node: RecordNode,
  field: RelationshipField,
  id: string | null | undefined,
): void {
  setRelatedIds(node, field, id ? [id] : []);
}

export function setRelatedIds(node: RecordNode, field: RelationshipField, ids: readonly string[]): void {
  runInAction(() => {
    const chosen = isPolymorphic(field) ? chosenType(node, field) : undefined;
    const [declared] = field.targetSchemas;
    const schema = chosen ?? declared;
    if (!schema) return;

    if (chosen && ids.length === 0) (node.pendingTypes ??= new Map()).set(field.name, chosen);
    else node.pendingTypes?.delete(field.name);

    setNodes(
      node,
      field,
      ids.map((id) => node.cache.reference(schema, id)),
    );
  });
}

/** Returns the related record's type, in the singular and without a light copy's folder. */
export function relatedModelName(node: RecordNode, field: RelationshipField): string | null {
  node.observe(field);
  const schema = chosenType(node, field);
  return schema && !schema.isAbstract ? schema.resource : null;
}

export function setRelatedModelName(
  node: RecordNode,
  field: RelationshipField,
  name: string | null | undefined,
): void {
  if (!name) return setRelated(node, field, null);

  runInAction(() => {
    const id = relatedId(node, field);
    (node.pendingTypes ??= new Map()).set(
      field.name,
      field.relatedSchema(name.slice(name.lastIndexOf('.') + 1)),
    );
    node.notify(field);
    if (id) setRelatedId(node, field, id);
  });
}

function isPolymorphic({ declared }: RelationshipField): boolean {
  return declared.kind === 'belongsTo' && declared.polymorphic;
}

function chosenType(node: RecordNode, field: RelationshipField): RecordSchema | undefined {
  return node.pendingTypes?.get(field.name) ?? nodesOf(node.link(field))[0]?.schema;
}

function setNodes(node: RecordNode, field: RelationshipField, nodes: RecordNode[]): void {
  if (!node.fate) return node.cache.linkEdits.edit(node, field, [...new Set(nodes)]);

  // The record has left the store. Change only its own value, because other records must not point at it again.
  node.saved[field.slot] = field.kind === 'hasMany' ? new Members(nodes) : (nodes[0] ?? null);
  node.notify(field);
}
