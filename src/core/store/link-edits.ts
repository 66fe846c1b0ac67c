import {
  holds,
  isSameLink,
  isSameList,
  type Layer,
  type Link,
  Members,
  nodesOf,
  savedLayer,
  setMany,
  setOne,
} from './links';
import type { RecordNode } from './record-node';
import type { RelationshipField } from './relationship-field';

/** A to-many edit is a difference, so that what the server adds or removes meanwhile still shows. */
interface LinkEdit {
  /** The target, or the members in the order wanted. */
  readonly nodes: readonly RecordNode[];
  readonly added: readonly RecordNode[];
  readonly removed: readonly RecordNode[];
}

export interface SentLink {
  field: RelationshipField;
  nodes: RecordNode[];
  edit: LinkEdit | undefined;
}

type Touch = (node: RecordNode, field: RelationshipField) => void;

/**
 * The unsaved relationship edits of a whole store. What records show is the server's links with these edits
 * played over them, and they are played again whenever the server's links change. Edits never contradict one
 * another, since a new one rewrites those it overrules; so their order does not matter, and any can be dropped.
 */
export class LinkEdits {
  readonly saves = new Set<object>();

  readonly #edits = new Map<RecordNode, Map<RelationshipField, LinkEdit>>();
  #overlaid = new Set<RecordNode>();

  /** Points a relationship at exactly these nodes. Once the server agrees with an edit, another choice is a new edit. */
  edit(node: RecordNode, field: RelationshipField, nodes: RecordNode[]): void {
    node.given?.names.add(field.name);
    const earlier = this.#edits.get(node)?.get(field);
    const link = node.link(field);
    const isOver = isSameLink(link, node.savedLink(field)) && !isSameList(nodesOf(link), nodes);
    if (!earlier || isOver) node.beginEdit(field);
    // The server may have what was sent without a response.
    const lists = [
      nodesOf(this.linkBehind(node, field)),
      ...node.lostTries(field, node.given?.form).map((sent) => [sent ?? []].flat() as RecordNode[]),
    ];
    const added = nodes.filter(
      (other) => !lists.every((list) => list.includes(other)) || earlier?.added.includes(other),
    );
    const removed = [...lists.flat(), ...(earlier?.removed ?? [])].filter((other) => !nodes.includes(other));

    const edit = { nodes, added, removed };
    const touched: [RecordNode, RelationshipField][] = [];
    this.#play(node, field, edit, (...change) => touched.push(change));
    if (node.given || node.isUnsure(field)) touched.push([node, field]);

    for (const [other, otherField] of touched) {
      other.notify(otherField);
      if (other === node && otherField === field) this.#put(node, field, edit);
      else this.#overrule(other, otherField);
    }
    for (const change of touched) this.#dropIfSettled(...change);
  }

  /** The value that an edit replaces: what the form shows. Members who have joined since the form was opened stay. */
  linkBehind(node: RecordNode, field: RelationshipField): Link {
    const shown = node.cache.shown.of(node, field, node.given?.form) as Link;
    return this.has(node, field) || shown === node.savedLink(field) ? node.link(field) : shown;
  }

  has(node: RecordNode, field: RelationshipField): boolean {
    return this.#edits.get(node)?.has(field) ?? false;
  }

  /** Drops a record's edits, or those of one relationship. `replay` must follow. */
  drop(node: RecordNode, field?: RelationshipField): void {
    const edits = this.#edits.get(node);
    if (!edits) return;

    if (field) edits.delete(field);
    if (!field || edits.size === 0) this.#edits.delete(node);
    node.notify('#edits');
  }

  /** Takes a node out of every edit, or puts another in its place. `replay` must follow. */
  replace(gone: RecordNode, successor: RecordNode | undefined): void {
    this.drop(gone);
    const swap = (nodes: readonly RecordNode[]) =>
      nodes.flatMap((node) => (node === gone ? (successor ?? []) : node));

    for (const edits of this.#edits.values()) {
      for (const [field, { nodes, added, removed }] of edits) {
        if (!nodes.includes(gone) && !removed.includes(gone)) continue;
        edits.set(field, { nodes: swap(nodes), added: swap(added), removed: swap(removed) });
      }
    }
  }

  /** The relationships that a save of `node` stands for: its known to-ones and the to-manys edited here. */
  linksToSend(node: RecordNode): SentLink[] {
    return node.schema.relationships.flatMap((field) => {
      const edit = this.#edits.get(node)?.get(field);
      const link = node.link(field);
      const nodes = nodesOf(link);
      const isSent = field.kind === 'hasMany' ? edit : link !== undefined && nodes.every(({ id }) => id);
      if (!isSent) return [];

      // An edit that names unsaved records is not done with: they go out with a later save.
      const saved = nodes.filter(({ id }) => id);
      return { field, nodes: saved, edit: saved.length === nodes.length ? edit : undefined };
    });
  }

  /** Turns a sent edit into the saved value. Later edits stay. */
  commit(node: RecordNode, { field, nodes, edit }: SentLink): void {
    const living = nodes.filter((other) => node.cache.isCurrent(other));
    if (field.kind === 'hasMany') setMany(savedLayer, node, field, living);
    else setOne(savedLayer, node, field, living[0] ?? null);

    if (edit && this.#edits.get(node)?.get(field) === edit) this.drop(node, field);
  }

  /** Works the local links out afresh, and notifies only where they came out differently. */
  replay(): void {
    const before = new Map([...this.#overlaid].map((node) => [node, node.localLinks]));
    for (const node of this.#overlaid) node.localLinks = undefined;
    this.#overlaid = new Set();

    for (const [node, edits] of this.#edits) {
      for (const [field, edit] of edits) this.#play(node, field, edit);
    }

    for (const node of new Set([...before.keys(), ...this.#overlaid])) {
      const links = before.get(node);
      for (const field of node.schema.relationships) {
        const was = links?.has(field.name) ? links.get(field.name) : node.savedLink(field);
        if (!isSameLink(was, node.link(field))) node.notify(field);
      }
    }

    for (const [node, edits] of this.#edits) {
      for (const field of edits.keys()) this.#dropIfSettled(node, field);
    }
  }

  #play(
    node: RecordNode,
    field: RelationshipField,
    { nodes, added, removed }: LinkEdit,
    touch?: Touch,
  ): void {
    const layer = this.#localLayer(touch);
    if (field.kind === 'belongsTo') return setOne(layer, node, field, nodes[0] ?? null);

    const current = node.link(field);
    const kept = nodes.filter((member) => holds(current, member) || added.includes(member));
    const arrived = nodesOf(current).filter((member) => !nodes.includes(member) && !removed.includes(member));
    setMany(layer, node, field, [...kept, ...arrived]);
  }

  #localLayer(touch: Touch | undefined): Layer {
    const set = (node: RecordNode, field: RelationshipField, link: Link) => {
      (node.localLinks ??= new Map()).set(field.name, link);
      this.#overlaid.add(node);
      touch?.(node, field);
    };

    return {
      vacated: null,
      get: (node, field) => node.link(field),
      set,
      open(node, field) {
        const local = node.localLinks?.get(field.name);
        const members = local instanceof Members ? local : Members.copyOf(node.savedLink(field));
        set(node, field, members);
        return members;
      },
    };
  }

  /** Rewrites an earlier edit to agree with what a later one, made from the other side, has left. */
  #overrule(node: RecordNode, field: RelationshipField): void {
    const edit = this.#edits.get(node)?.get(field);
    if (!edit) return;

    const link = node.link(field);
    this.#put(node, field, {
      nodes: nodesOf(link),
      added: edit.added.filter((other) => holds(link, other)),
      removed: edit.removed.filter((other) => !holds(link, other)),
    });
  }

  #put(node: RecordNode, field: RelationshipField, edit: LinkEdit): void {
    this.#edits.set(node, (this.#edits.get(node) ?? new Map<RelationshipField, LinkEdit>()).set(field, edit));
    node.notify('#edits');
  }

  /** Drops an edit that equals the saved value. Not during a save, which may still change that value. */
  #dropIfSettled(node: RecordNode, field: RelationshipField): void {
    if (this.saves.size > 0 || node.savesUnderWay > 0 || node.isUnsure(field) || !this.has(node, field))
      return;
    if (isSameLink(node.link(field), node.savedLink(field))) this.drop(node, field);
  }
}
