// Keeps both sides of a relationship in step. The same rules serve the server's links and the user's edits: a `Layer`
// tells which of them to change.
import type { RecordNode } from './record-node';
import type { RelationshipField } from './relationship-field';

/** The members of a to-many, in order. */
export class Members extends Set<RecordNode> {
  /** Whether the server has sent this list. Otherwise it has only the loaded records that point at this one. */
  isReceived = false;

  isExactly(nodes: readonly RecordNode[]): boolean {
    return this.size === nodes.length && isSameList([...this], nodes);
  }

  static copyOf(link: Link): Members {
    const copy = new Members(nodesOf(link));
    copy.isReceived = isReceived(link);
    return copy;
  }
}

/** The content of a relationship. `undefined` means that it was not loaded. */
export type Link = RecordNode | Members | null | undefined;

export interface Layer {
  /**
   * The value that a to-one gets when its other side drops it. Example: `site.customer` after `customer.jobSites` loses the site.
   */
  readonly vacated: null | undefined;
  get(node: RecordNode, field: RelationshipField): Link;
  set(node: RecordNode, field: RelationshipField, link: Link): void;
  /** Returns the members, so that the caller can change them in place. */
  open(node: RecordNode, field: RelationshipField): Members;
}

export function nodesOf(link: Link): RecordNode[] {
  if (!link) return [];
  return link instanceof Members ? [...link] : [link];
}

export function isReceived(link: Link): boolean {
  return link instanceof Members ? link.isReceived : link !== undefined;
}

export function holds(link: Link, node: RecordNode): boolean {
  return link instanceof Members ? link.has(node) : link === node;
}

export function isSameList<Item>(a: readonly Item[], b: readonly Item[]): boolean {
  return a.length === b.length && a.every((item, index) => item === b[index]);
}

export function isSameLink(a: Link, b: Link): boolean {
  return a === b || (isReceived(a) === isReceived(b) && isSameList(nodesOf(a), nodesOf(b)));
}

/**
 * The server's links. A to-one that loses its target becomes unknown instead of empty. Otherwise the next save would clear it.
 */
export const savedLayer: Layer = {
  vacated: undefined,
  get: (node, field) => node.savedLink(field),

  set(node, field, link) {
    node.replace(field, link);
    node.notify(field);
  },

  open(node, field) {
    node.cache.shown.noteReplaced(node, field);
    node.notify(field);
    return (node.saved[field.slot] ??= new Members()) as Members;
  },
};

export function setOne(
  layer: Layer,
  node: RecordNode,
  field: RelationshipField,
  target: RecordNode | null,
): void {
  const previous = layer.get(node, field) as RecordNode | null | undefined;
  if (previous === target) return;

  layer.set(node, field, target);
  if (previous) leave(layer, node, field, previous);
  if (target) join(layer, node, field, target);
}

export function setMany(layer: Layer, node: RecordNode, field: RelationshipField, nodes: RecordNode[]): void {
  const previous = layer.get(node, field);
  if (previous instanceof Members && previous.isReceived && previous.isExactly(nodes)) return;

  // This is much faster than passing the list to the constructor of a Set's subclass.
  const members = new Members();
  for (const member of nodes) members.add(member);
  members.isReceived = true;
  if (members.size < nodes.length && isSameLink(previous, members)) return;

  layer.set(node, field, members);
  if (previous instanceof Members) {
    for (const member of previous) if (!members.has(member)) leave(layer, node, field, member);
  }
  for (const member of nodes) if (!holds(previous, member)) join(layer, node, field, member);
}

/** Makes `other` point back at `node`. */
function join(layer: Layer, node: RecordNode, field: RelationshipField, other: RecordNode): void {
  const inverse = field.inverseOn(other.schema);
  if (!inverse) return;

  const link = layer.get(other, inverse);
  if (holds(link, node)) return;

  if (inverse.kind === 'hasMany') {
    layer.open(other, inverse).add(node);
  } else {
    layer.set(other, inverse, node);
    if (link) leave(layer, other, inverse, link as RecordNode);
  }
}

/** Makes `other` stop pointing back at `node`. */
function leave(layer: Layer, node: RecordNode, field: RelationshipField, other: RecordNode): void {
  const inverse = field.inverseOn(other.schema);
  if (!inverse || !holds(layer.get(other, inverse), node)) return;

  if (inverse.kind === 'hasMany') layer.open(other, inverse).delete(node);
  else layer.set(other, inverse, layer.vacated);
}
