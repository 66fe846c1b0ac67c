// After a save, updates the relationships of all other records that stand for the same resource. A light copy points at copies in
// its own folder. If such a copy is not loaded, it takes the values of the save, or is fetched.
import { isReceived, nodesOf, savedLayer, setMany, setOne } from './links';
import type { RecordNode } from './record-node';
import type { AttributeField, RecordSchema } from './record-schema';
import type { RelationshipField } from './relationship-field';
import { isSameAttribute } from './share-saved-values';
import type { SentRequest } from './write-history';

/** A relationship that a save has changed. */
export interface SettledLink {
  field: RelationshipField;
  /** The members when the save was sent, and those when its response came. A read may have returned the new ones in between. */
  before: readonly (readonly RecordNode[])[];
  isEdited: boolean;
}

/** `settled` are the attributes that the save has sent or returned. The others may be out of date. */
export function shareSavedLinks(
  node: RecordNode,
  links: readonly SettledLink[],
  settled: readonly AttributeField[],
  sent: SentRequest,
  twins = node.cache.twinsOf(node).filter(({ record }) => record),
): void {
  const { history } = node.cache;

  for (const { field, before, isEdited } of links) {
    if (field.declared.clientOnly || !isReceived(node.savedLink(field))) continue;
    const targets = nodesOf(node.savedLink(field));

    for (const twin of twins) {
      const own = fieldByKey(twin.schema, field);
      if (!own) continue;

      const pointTwin = (by?: SentRequest) => point(twin, own, copiesFor(own, targets), by);
      if (isEdited) {
        pointTwin();
        history.noteSaved(twin, [own], sent);
        twin.noteOwn(own);
      } else if (isReceived(twin.savedLink(own))) history.since(sent).keepingLinks(() => pointTwin(sent));
    }

    if (!isEdited) continue;
    for (const other of before.flat()) if (!targets.includes(other)) shareInverse(node, field, other, false);
    for (const other of targets)
      if (!before.every((members) => members.includes(other)))
        shareInverse(node, field, other, true, settled);
  }
  node.cache.linkEdits.replay();
}

/** Adds `node` to the other side of the link, or removes it. Does so in each copy of `other` that has that relationship. */
function shareInverse(
  node: RecordNode,
  field: RelationshipField,
  other: RecordNode,
  isLinked: boolean,
  settled: readonly AttributeField[] = [],
): void {
  const { cache } = node;
  const fullType = ({ schema }: RecordNode) => cache.catalog.schemaOrStandIn(schema.resource);
  const inverse =
    field.inverseOn(other.schema) ?? fieldByKey(fullType(node), field)?.inverseOn(fullType(other));
  if (!inverse) return;

  for (const holder of [other, ...cache.twinsOf(other)]) {
    const own = fieldByKey(holder.schema, inverse);
    if (!own || !holder.record || !isReceived(holder.savedLink(own))) continue;

    const copies = copiesFor(own, [node]);
    const members = nodesOf(holder.savedLink(own));
    if (copies.every((copy) => members.includes(copy) === isLinked)) continue;

    if (isLinked) for (const copy of copies) fillCopy(node, copy, settled);
    const others = members.filter((member) => !copies.includes(member));
    point(holder, own, isLinked ? [...(own.kind === 'hasMany' ? others : []), ...copies] : others);
  }
}

/** Fills a light copy that is new to the store, if the save has sent or returned all its values. Then it shows without a request. */
function fillCopy(node: RecordNode, copy: RecordNode, settled: readonly AttributeField[]): void {
  const { attributes, relationships } = copy.schema;
  if (copy.record || relationships.length > 0) return;

  const values = attributes.map((field) => {
    const source = settled.find((other) => isSameAttribute(field, other));
    return [field.name, source && node.saved[source.slot]] as const;
  });
  if (values.some(([, value]) => value === undefined)) return;

  const resource = {
    type: copy.schema.name,
    id: copy.id,
    attributes: Object.fromEntries(values),
    relationships: {},
  };
  copy.cache.push([resource]);
}

/**
 * Points the relationship at `targets`. Late responses cannot undo this if their requests went out before `sent`. Without
 * `sent`, that holds for all requests so far.
 */
function point(node: RecordNode, field: RelationshipField, targets: RecordNode[], sent?: SentRequest): void {
  const before = nodesOf(node.savedLink(field));
  if (field.kind === 'hasMany') setMany(savedLayer, node, field, targets);
  else setOne(savedLayer, node, field, targets[0] ?? null);
  node.cache.history.noteFields(node, [field], sent);

  // Reading a `sync` relationship fetches nothing. Without this, the new target would stay empty.
  const isMissing = (target: RecordNode) => !target.record && !before.includes(target);
  if (field.declared.sync && targets.some(isMissing)) node.cache.onDemand(node, field);
}

function copiesFor(field: RelationshipField, nodes: readonly RecordNode[]): RecordNode[] {
  return nodes.map(({ cache, schema, id }) => cache.reference(field.relatedSchema(schema.wireType), id));
}

/** Finds the same relationship in a copy, which may have another name for it. */
function fieldByKey(schema: RecordSchema, like: RelationshipField): RelationshipField | undefined {
  return schema.relationships.find(
    ({ wireKey, kind, declared }) => wireKey === like.wireKey && kind === like.kind && !declared.clientOnly,
  );
}
