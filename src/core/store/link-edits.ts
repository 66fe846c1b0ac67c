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

/** An unsaved change to a relationship. It keeps what was added and removed, so that a colleague's new members still show. */
interface LinkEdit {
  /** The members in the order that the user chose. A to-one has one or none. */
  readonly nodes: readonly RecordNode[];
  readonly added: readonly RecordNode[];
  readonly removed: readonly RecordNode[];
}

export interface SentLink {
  field: RelationshipField;
  nodes: RecordNode[];
  /** The server's members before the save. */
  former: readonly RecordNode[];
  edit: LinkEdit | undefined;
}

type Touch = (node: RecordNode, field: RelationshipField) => void;

/**
 * The unsaved relationship edits of all records. A record shows the server's links with these edits applied, and they are applied
 * again whenever the server's links change. A new edit adjusts the earlier ones that it contradicts. So the order of edits does
 * not matter, and any of them can be dropped.
 */
export class LinkEdits {
  readonly saves = new Set<object>();

  readonly #edits = new Map<RecordNode, Map<RelationshipField, LinkEdit>>();
  #nodesWithLocalLinks = new Set<RecordNode>();

  /**
   * Makes a relationship point at exactly these nodes. If the server already has the earlier edit's
   * value, this begins a new edit.
   */
  edit(node: RecordNode, field: RelationshipField, nodes: RecordNode[]): void {
    node.given?.names.add(field.name);
    const earlier = this.#edits.get(node)?.get(field);
    const link = node.link(field);
    const isEarlierSaved = isSameLink(link, node.savedLink(field)) && !isSameList(nodesOf(link), nodes);
    if (!earlier || isEarlierSaved) node.beginEdit(field);
    // If a save got no response, the server may have the values that it sent.
    const lists = [
      nodesOf(this.linkInForm(node, field)),
      ...node.unconfirmedValues(field, node.given?.form).map((sent) => [sent ?? []].flat() as RecordNode[]),
    ];
    const added = nodes.filter(
      (other) => !lists.every((list) => list.includes(other)) || earlier?.added.includes(other),
    );
    const removed = [...lists.flat(), ...(earlier?.removed ?? [])].filter((other) => !nodes.includes(other));

    const edit = { nodes, added, removed };
    const touched: [RecordNode, RelationshipField][] = [];
    this.#play(node, field, edit, (...change) => touched.push(change));
    if (node.given || node.hasUnconfirmed(field)) touched.push([node, field]);

    for (const [other, otherField] of touched) {
      other.notify(otherField);
      if (other === node && otherField === field) this.#put(node, field, edit);
      else this.#overrule(other, otherField);
    }
    for (const change of touched) this.#dropIfSettled(...change);
  }

  /**
   * Returns the value that the user sees in the form. Members that were added since the form was opened are not in it, so
   * the edit does not remove them.
   */
  linkInForm(node: RecordNode, field: RelationshipField): Link {
    const shown = node.cache.shown.of(node, field, node.given?.form) as Link;
    return this.has(node, field) || shown === node.savedLink(field) ? node.link(field) : shown;
  }

  has(node: RecordNode, field: RelationshipField): boolean {
    return this.#edits.get(node)?.has(field) ?? false;
  }

  /** Drops a record's edits, or those of one relationship. Call `replay` afterwards. */
  drop(node: RecordNode, field?: RelationshipField): void {
    const edits = this.#edits.get(node);
    if (!edits) return;

    if (field) edits.delete(field);
    if (!field || edits.size === 0) this.#edits.delete(node);
    node.notify('#edits');
  }

  /** Removes a node from all edits, or replaces it with its successor. Call `replay` afterwards. */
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

  /** Returns the relationships that a save of `node` sends: its loaded to-ones and its edited to-manys. */
  linksToSend(node: RecordNode): SentLink[] {
    return node.schema.relationships.flatMap((field) => {
      const edit = this.#edits.get(node)?.get(field);
      const link = node.link(field);
      const nodes = nodesOf(link);
      const isSent = field.kind === 'hasMany' ? edit : link !== undefined && nodes.every(({ id }) => id);
      if (!isSent) return [];

      // If the edit has unsaved records, keep it. A later save sends them.
      const saved = nodes.filter(({ id }) => id);
      return {
        field,
        nodes: saved,
        former: nodesOf(node.savedLink(field)),
        edit: saved.length === nodes.length ? edit : undefined,
      };
    });
  }

  /** Makes a sent edit the saved value, unless a later save has overwritten it. Later edits stay. */
  commit(
    node: RecordNode,
    { field, nodes, edit }: SentLink,
    form: object | undefined,
    isOverwritten: boolean,
  ): void {
    const living = nodes.filter((other) => node.cache.isCurrent(other));
    if (!isOverwritten) {
      if (field.kind === 'hasMany') setMany(savedLayer, node, field, living);
      else setOne(savedLayer, node, field, living[0] ?? null);
    }

    const isList = edit && field.kind === 'hasMany';
    node.cache.shown.note(form, node, field, isList ? new Members(edit.nodes) : node.savedLink(field));
    if (edit && this.#edits.get(node)?.get(field) === edit) this.drop(node, field);
  }

  /** Applies the edits to the server's links again. Only links that have changed notify their views. */
  replay(): void {
    const before = new Map([...this.#nodesWithLocalLinks].map((node) => [node, node.localLinks]));
    for (const node of this.#nodesWithLocalLinks) node.localLinks = undefined;
    this.#nodesWithLocalLinks = new Set();

    for (const [node, edits] of this.#edits) {
      for (const [field, edit] of edits) this.#play(node, field, edit);
    }

    for (const node of new Set([...before.keys(), ...this.#nodesWithLocalLinks])) {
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
      this.#nodesWithLocalLinks.add(node);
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

  /** Adjusts an earlier edit after the user has changed the same link from its other side. */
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
    if (this.saves.size > 0 || node.savesUnderWay > 0 || node.hasUnconfirmed(field) || !this.has(node, field))
      return;
    if (isSameLink(node.link(field), node.savedLink(field))) this.drop(node, field);
  }
}
