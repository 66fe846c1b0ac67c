import type { RecordNode } from './record-node';
import type { Field } from './record-schema';
import type { Reference, ResourceData } from './resource-data';

type Write = { destroyed: Reference } | { node: RecordNode; fields: readonly Field[] };

/** What has been written since some request went out, and which its answer therefore may not know of. */
export class LaterWrites {
  constructor(private readonly writes: readonly Write[]) {}

  readonly isAlive = ({ type, id }: Reference): boolean =>
    !this.writes.some(
      (write) => 'destroyed' in write && write.destroyed.id === id && write.destroyed.type === type,
    );

  /** The resource without the fields that were saved meanwhile. The next save would send their old values back. */
  newsOf(node: RecordNode, resource: ResourceData): ResourceData {
    const outdated = this.writes.flatMap((write) =>
      'node' in write && write.node === node ? write.fields : [],
    );
    if (outdated.length === 0) return resource;

    const news = {
      ...resource,
      attributes: { ...resource.attributes },
      relationships: { ...resource.relationships },
    };
    if (resource.wireValues) news.wireValues = { ...resource.wireValues };

    for (const { name, slot } of outdated) {
      if (node.saved[slot] === undefined) continue;

      delete news.attributes[name];
      delete news.relationships[name];
      delete news.wireValues?.[name];
    }
    return news;
  }
}

/** The saves and deletes that the server has accepted, oldest first. Answers can overtake one another. */
export class WriteHistory {
  readonly #writes: Write[] = [];

  get moment(): number {
    return this.#writes.length;
  }

  noteSaved(node: RecordNode, fields: readonly Field[]): void {
    if (fields.length > 0) this.#writes.push({ node, fields });
  }

  noteDestroyed({ schema, id }: RecordNode): void {
    for (const type of schema.kinds) this.#writes.push({ destroyed: { type, id } });
  }

  since(moment: number): LaterWrites {
    return new LaterWrites(this.#writes.slice(moment));
  }
}
