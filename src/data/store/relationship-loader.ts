import { Service } from '@core/services/service';
import { isReceived, nodesOf } from '@core/store/links';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { peekRelated, type Related } from '@core/store/related';
import type { RelationshipField } from '@core/store/relationship-field';
import { NODE } from '@core/store/store-record';
import type { Flow, Run } from '@core/tasks/run';
import { fromPromise, resolved } from '@core/tasks/waits';
import { collectPages } from '../paging/collect-pages';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { resourcePath } from '../server/server';
import { Holdings } from './holdings';

/** Keeps the address of a batch short enough for any server. */
const IDS_PER_REQUEST = 50;

/** Fetches what relationships point at. */
export class RelationshipLoader extends Service {
  readonly #holdings = this.use(Holdings);

  load(record: BaseModel, name: string, query?: Query): Run<Related> {
    const node = record[NODE];
    const field = node.schema.relationship(name);
    const link = node.link(field);
    if (!isReceived(link) && node.id && !field.declared.clientOnly) return this.reload(record, name, query);

    const missing = nodesOf(link).filter((related) => !related.record);
    if (missing.length === 0) return resolved(peekRelated(node, field));

    return fromPromise(async (signal) => {
      await this.fetchNodes(missing, query, signal);
      return peekRelated(record[NODE], field);
    }, this);
  }

  reload(record: BaseModel, name: string, query?: Query): Run<Related> {
    const field = record.recordSchema.relationship(name);

    return fromPromise(async (signal) => {
      await this.fetchLink(record[NODE], field, query, signal);
      return peekRelated(record[NODE], field);
    }, this);
  }

  /** The pages add up as they arrive; at the end, members that no page named are dropped. */
  *reloadInPages(record: BaseModel, name: string, query: Query, limit: number): Flow<BaseModel[]> {
    const field = record.recordSchema.relationship(name);
    const askedAt = this.#holdings.cache.moment;
    const records = yield* collectPages<BaseModel>(limit, ({ offset }) =>
      fromPromise((signal) =>
        this.fetchLink(record[NODE], field, { ...query, page: { offset, limit } }, signal),
      ),
    );

    if (!query.filter) this.#holdings.cache.pushRelated(record[NODE], field, records, { askedAt });
    return records;
  }

  /** Asks the relationship's own address, and answers the records that came. */
  async fetchLink(node: RecordNode, field: RelationshipField, query?: Query, signal?: AbortSignal) {
    const [target] = field.targets;
    if (!node.id || !target) return [];

    const askedAt = this.#holdings.cache.moment;
    const records = await this.#holdings.read({
      schema: await this.#holdings.schema(target),
      folder: field.folder,
      path: linkPath(node, field),
      query,
      signal,
      expects: field.kind === 'hasMany' ? 'many' : 'oneOrNone',
    });

    const isPage = Boolean(query?.page ?? query?.filter);
    this.#holdings.cache.pushRelated(node, field, records, { askedAt, isPage });
    return records;
  }

  /** Fetches resources by id, in one request for each type. */
  async fetchNodes(nodes: readonly RecordNode[], query?: Query, signal?: AbortSignal): Promise<void> {
    const idsByType = new Map<string, string[]>();
    for (const { schema, id } of nodes) {
      if (!idsByType.get(schema.name)?.push(id)) idsByType.set(schema.name, [id]);
    }

    const requests = [...idsByType].map(async ([type, ids]) => {
      if (!(await this.#holdings.knows(type))) return;

      const schema = this.#holdings.catalog.schema(type);
      for (let start = 0; start < ids.length && !schema.isAbstract; start += IDS_PER_REQUEST) {
        await this.#fetchIds(schema, ids.slice(start, start + IDS_PER_REQUEST), query, signal);
      }
    });
    await Promise.all(requests);
  }

  #fetchIds(schema: RecordSchema, ids: string[], query: Query = {}, signal?: AbortSignal): Promise<unknown> {
    if (ids.length === 1) {
      return this.#holdings.read({
        schema,
        path: resourcePath(schema.wireType, ...ids),
        query,
        signal,
        expects: 'one',
      });
    }

    const batch = { ...query, filter: { id: ids }, page: { limit: ids.length } };
    return this.#holdings.read({
      schema,
      path: resourcePath(schema.wireType),
      query: batch,
      signal,
      expects: 'many',
    });
  }
}

/** Only a link's path is followed: the request goes to the configured host, whichever host the link names. */
function linkPath(node: RecordNode, field: RelationshipField): string {
  const link = node.links?.[field.name] ?? '';
  const start = link.indexOf('/v1/');
  return start < 0 ? resourcePath(node.schema.wireType, node.id, field.wireKey) : link.slice(start);
}
