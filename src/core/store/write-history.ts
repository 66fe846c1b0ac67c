import { Members, nodesOf, savedLayer, setMany, setOne } from './links';
import type { RecordNode } from './record-node';
import type { Field, RecordSchema } from './record-schema';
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

  /** Runs `merge`, then puts back the links saved meanwhile: an answer can also change them from their other side. */
  keepingLinks(merge: () => void): void {
    const restorers = this.writes.flatMap((write) =>
      'node' in write ? write.fields.flatMap((field) => linkRestorer(write.node, field) ?? []) : [],
    );

    merge();
    for (const restore of restorers) restore();
  }
}

function linkRestorer(node: RecordNode, field: Field): (() => void) | undefined {
  if (field.kind === 'attribute' || !node.record) return undefined;

  const link = node.savedLink(field);
  if (link === undefined) return undefined;
  if (!(link instanceof Members)) return () => setOne(savedLayer, node, field, link);

  const members = nodesOf(link);
  return () => setMany(savedLayer, node, field, members);
}

/** The saves and deletes that the server has accepted, oldest first. Answers can overtake one another. */
export class WriteHistory {
  readonly #writes: { write: Write; moment: number }[] = [];
  #moment = 0;

  get moment(): number {
    return this.#moment;
  }

  /** A moment after every request so far, and not after any that is to come. */
  advance(): number {
    return ++this.#moment;
  }

  /** The fields hold against the answers to requests from before `moment`. */
  noteSaved(node: RecordNode, fields: readonly Field[], moment = this.advance()): void {
    if (fields.length > 0) this.#writes.push({ write: { node, fields }, moment });
  }

  /** `twins` are the other types under which an answer may bring the same resource. */
  noteDestroyed({ schema, id }: RecordNode, twins: readonly RecordSchema[]): void {
    for (const type of [...schema.kinds, ...twins.map(({ name }) => name)])
      this.#writes.push({ write: { destroyed: { type, id } }, moment: this.advance() });
  }

  since(askedAt: number): LaterWrites {
    return new LaterWrites(this.#writes.filter(({ moment }) => moment > askedAt).map(({ write }) => write));
  }
}
