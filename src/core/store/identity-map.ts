import type { RecordNode } from './record-node';
import type { RecordSchema } from './record-schema';

/** Finds nodes by type and id. The base type finds them, too: `tender` 5 and `broker-tender` 5 are the same node. */
export class IdentityMap {
  readonly #byType = new Map<string, Map<string, RecordNode>>();

  get(schema: RecordSchema, id: string): RecordNode | undefined {
    const node = this.#byType.get(schema.name)?.get(id);
    if (node) return node;

    for (const ancestor of schema.ancestors) {
      const relative = this.#byType.get(ancestor.name)?.get(id);
      if (!relative) continue;
      if (ancestor.keepsFirstType || (!relative.record && relative.schema === ancestor)) return relative;
    }
    return undefined;
  }

  add(node: RecordNode): void {
    this.#nodesOf(node.schema).set(node.id, node);

    for (const ancestor of node.schema.ancestors) {
      const nodes = this.#nodesOf(ancestor);
      if (!nodes.has(node.id)) nodes.set(node.id, node);
    }
  }

  delete(node: RecordNode): void {
    for (const schema of [node.schema, ...node.schema.ancestors]) {
      const nodes = this.#nodesOf(schema);
      if (nodes.get(node.id) === node) nodes.delete(node.id);
    }
  }

  idsOf(schema: RecordSchema): string[] {
    return [...(this.#byType.get(schema.name)?.keys() ?? [])];
  }

  *[Symbol.iterator](): Generator<RecordNode> {
    for (const nodes of this.#byType.values()) yield* nodes.values();
  }

  #nodesOf({ name }: RecordSchema): Map<string, RecordNode> {
    let nodes = this.#byType.get(name);
    if (!nodes) this.#byType.set(name, (nodes = new Map()));
    return nodes;
  }
}
