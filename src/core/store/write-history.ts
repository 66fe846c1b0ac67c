import { Members, nodesOf, savedLayer, setMany, setOne } from './links';
import type { RecordNode } from './record-node';
import type { Field, RecordSchema } from './record-schema';
import type { Reference, ResourceData } from './resource-data';

/** A sent request. `moment` tells whether it was sent before or after another. */
export interface SentRequest {
  readonly moment: number;
  readonly isSave: boolean;
}

type FieldOrMetaKey = Field | string;

/** The fields that one response, save or delete has set. Responses to requests from before `moment` do not change them. */
interface Write {
  readonly moment: number;
  /** Set if a save has written these values. Of two saves, the one that was sent last counts. */
  readonly save?: SentRequest;
  /** For each node, its fields and whether their values have changed. */
  readonly byNode: Map<RecordNode, Map<FieldOrMetaKey, boolean>>;
  readonly destroyed: readonly Reference[];
}

function isLater(save: SentRequest | undefined, than: SentRequest): boolean {
  return save !== undefined && save.moment > than.moment;
}

/** The newer values that a late response must not replace. */
export class LaterWrites {
  constructor(
    private readonly writes: readonly Write[],
    private readonly isSave: boolean,
  ) {}

  readonly isAlive = ({ type, id }: Reference): boolean =>
    this.writes.length === 0 ||
    !this.writes.some(({ destroyed }) => destroyed.some((each) => each.id === id && each.type === type));

  /** The saves among these writes, each with the record and the fields that it has set. */
  get saves() {
    return this.writes.flatMap(({ save, byNode }) =>
      save ? [...byNode].map(([saved, fields]) => ({ save, saved, fields: [...fields.keys()] })) : [],
    );
  }

  /** Returns the resource without the values that a newer request has replaced. */
  upToDate(node: RecordNode, resource: ResourceData): ResourceData {
    if (this.writes.length === 0) return resource;

    const outdated = this.writes.flatMap(({ byNode }) => this.#fieldsToKeep(byNode.get(node)));
    if (outdated.length === 0) return resource;

    const attributes = { ...resource.attributes };
    const relationships = { ...resource.relationships };
    const meta = { ...resource.meta };

    // If a record was unloaded meanwhile, it has no newer value, so the old one is kept.
    for (const subject of outdated) {
      if (typeof subject === 'string') {
        if (subject in node.meta) delete meta[subject];
      } else if (node.saved[subject.slot] !== undefined) {
        delete attributes[subject.name];
        delete relationships[subject.name];
      }
    }
    return { ...resource, attributes, relationships, meta };
  }

  /** Runs `merge`, then restores the newer links. A response can change them from their other side, too. */
  keepingLinks(merge: () => void): void {
    const restorers = this.writes.flatMap(({ byNode }) =>
      [...byNode].flatMap(([node, subjects]) =>
        this.#fieldsToKeep(subjects).flatMap((subject) => linkRestorer(node, subject) ?? []),
      ),
    );

    merge();
    for (const restore of restorers) restore();
  }

  /** A slow save's response counts more than a later read that changed nothing: the server may have answered that read first. */
  #fieldsToKeep(subjects: ReadonlyMap<FieldOrMetaKey, boolean> | undefined): FieldOrMetaKey[] {
    return [...(subjects ?? [])].flatMap(([subject, hasChanged]) =>
      hasChanged || !this.isSave ? subject : [],
    );
  }
}

function linkRestorer(node: RecordNode, field: FieldOrMetaKey): (() => void) | undefined {
  if (typeof field === 'string' || field.kind === 'attribute' || !node.record) return undefined;

  const link = node.savedLink(field);
  if (link === undefined) return undefined;
  if (!(link instanceof Members)) return () => setOne(savedLayer, node, field, link);

  const members = nodesOf(link);
  return () => setMany(savedLayer, node, field, members);
}

/** Notes which fields a response sets. Call `take` before each resource is merged, and `finish` after the last. */
export class ResponseNotes {
  readonly #taken: [RecordNode, ResourceData, Pick<RecordNode, 'saved' | 'meta'>][] = [];

  constructor(private readonly byNode: Write['byNode']) {}

  take(node: RecordNode, resource: ResourceData): void {
    this.#taken.push([node, resource, { saved: [...node.saved], meta: node.meta }]);
  }

  finish(): void {
    for (const [node, { attributes, relationships, meta }, before] of this.#taken) {
      const subjects = this.byNode.get(node) ?? new Map<FieldOrMetaKey, boolean>();
      this.byNode.set(node, subjects);

      for (const field of node.schema.fields.values()) {
        const given = field.kind === 'attribute' ? attributes : relationships;
        if (given[field.name] === undefined) continue;
        const former = before.saved[field.slot];
        // A first value does not count as a change. The server may have sent it before it carried out a slow save.
        const isFirstValue = field.kind === 'attribute' && former === undefined;
        subjects.set(field, !isFirstValue && !Object.is(node.saved[field.slot], former));
      }
      for (const key of Object.keys(meta ?? {})) subjects.set(key, node.meta[key] !== before.meta[key]);
    }
  }
}

/**
 * Responses can arrive in the wrong order. So this remembers the fields that each response, save and delete has set, as long as
 * an older request is still running.
 */
export class WriteHistory {
  #writes: Write[] = [];
  /** Oldest first. */
  readonly #underWay = new Set<SentRequest>();
  readonly #lastSaves = new Map<RecordSchema, number>();
  /** Oldest first. */
  readonly #savedNodes = new Map<RecordNode, number>();
  #moment = 0;

  get moment(): number {
    return this.#moment;
  }

  /** Call this when a request is sent. Call `end` when it is over, also if it has failed. */
  begin({ isSave = false } = {}): SentRequest {
    const request = { moment: ++this.#moment, isSave };
    this.#underWay.add(request);
    return request;
  }

  end(request: SentRequest): void {
    this.#underWay.delete(request);
    this.#writes = this.#writes.filter(({ moment }) => this.#hasOlderRequest(moment));
  }

  /** Returns what newer requests have set. Without `request`, the values do not come from a request, so nothing is newer. */
  since(request: SentRequest | undefined): LaterWrites {
    const writes = request ? this.#writes.filter(({ moment }) => moment > request.moment) : [];
    return new LaterWrites(writes, request?.isSave ?? false);
  }

  /** Returns undefined if no older request is under way. Then there is nothing to note. */
  notesFor(request: SentRequest | undefined): ResponseNotes | undefined {
    const byNode = this.#add(request?.moment ?? ++this.#moment)?.byNode;
    return byNode && new ResponseNotes(byNode);
  }

  /**
   * Protects the present values of these fields from late responses. With `request`, only responses
   * to older requests count as late.
   */
  noteFields(node: RecordNode, fields: readonly Field[], request?: SentRequest): void {
    if (fields.length === 0) return;

    const subjects = new Map(fields.map((field) => [field, true]));
    this.#add(request?.moment ?? ++this.#moment)?.byNode.set(node, subjects);
  }

  /** Protects the values that a save has set. The server may have answered any read before it carried out the save. */
  noteSaved(node: RecordNode, fields: readonly Field[], save: SentRequest): void {
    const subjects = new Map(fields.map((field) => [field, true]));
    this.#add(++this.#moment, { save })?.byNode.set(node, subjects);
  }

  /** Lets the response to `save` set these fields, unless a save that was sent later has set them. */
  forgetOlder(node: RecordNode, fields: readonly Field[], save: SentRequest): void {
    for (const { byNode, save: other } of this.#writes)
      if (!isLater(other, save)) for (const field of fields) byNode.get(node)?.delete(field);
  }

  /** Whether a save that was sent later than `save` has set this field. */
  isOverwritten(node: RecordNode, field: Field, save: SentRequest): boolean {
    return this.#writes.some((write) => isLater(write.save, save) && write.byNode.get(node)?.has(field));
  }

  /** `twins` are the other types under which a response may contain the same resource. */
  noteDestroyed({ schema, id }: RecordNode, twins: readonly RecordSchema[]): void {
    const types = [...schema.kinds, ...twins.map(({ name }) => name)];
    const destroyed = types.map((type) => ({ type, id }));
    this.#add(++this.#moment, { destroyed });
  }

  noteSaveOf(schema: RecordSchema, node?: RecordNode): void {
    this.#lastSaves.set(schema, ++this.#moment);
    if (!node) return;

    this.#savedNodes.delete(node);
    this.#savedNodes.set(node, this.#moment);
  }

  wasSavedSince(schema: RecordSchema, moment: number): boolean {
    return (this.#lastSaves.get(schema) ?? 0) > moment;
  }

  /** Returns the loaded records that were created or updated in this client since `moment`. */
  savedSince(moment: number): RecordNode[] {
    return [...this.#savedNodes].flatMap(([node, savedAt]) => (savedAt > moment && node.record ? node : []));
  }

  #add(moment: number, origin: Partial<Pick<Write, 'save' | 'destroyed'>> = {}): Write | undefined {
    if (!this.#hasOlderRequest(moment)) return undefined;

    const write: Write = { moment, byNode: new Map(), destroyed: [], ...origin };
    this.#writes.push(write);
    return write;
  }

  #hasOlderRequest(moment: number): boolean {
    const [oldest] = this.#underWay;
    return oldest !== undefined && oldest.moment < moment;
  }
}
