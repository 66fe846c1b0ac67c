import { isRefusal, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { isReceived, nodesOf } from '@core/store/links';
import type { RecordNode } from '@core/store/record-node';
import { peekRelated, type Related } from '@core/store/related';
import type { RelationshipField } from '@core/store/relationship-field';
import { NODE } from '@core/store/store-record';
import type { SentRequest } from '@core/store/write-history';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { failuresOf, fromPromise, resolved } from '@core/tasks/waits';
import { groupToMap } from '@lib/lists/group-by';
import { Departures } from '../loading/departures';
import { orIfFailed } from '../loading/or-if-refused';
import { patiently } from '../loading/patiently';
import { collectByIds } from '../paging/collect-by-ids';
import { collectPages } from '../paging/collect-pages';
import { mayBeCut, type Page } from '../paging/page';
import type { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { resourcePath } from '../server/server';
import { FetchTimes } from './fetch-times';
import { Holdings, type Read } from './holdings';

export type Link = readonly [RecordNode, RelationshipField];

export class RelationshipLoader extends Service {
  readonly #holdings = this.use(Holdings);
  readonly #times = this.use(FetchTimes);

  load(record: BaseModel, name: string, query?: Query): Run<Related> {
    const node = record[NODE];
    const field = node.schema.relationship(name);
    const link = [node, field] as const;
    const isMissing = !isReceived(node.link(field)) && !!node.id && !field.declared.clientOnly;
    const missing = nodesOf(node.link(field)).filter((related) => !related.record);
    if (!isMissing && missing.length === 0 && !this.#isStale(link)) return resolved(peekRelated(node, field));

    return spawn(this, function* () {
      if (isMissing) {
        yield* this.fetchMissing(link, query);
      } else {
        yield* this.renew([link], query);
        yield* this.fetchNodes(missing, query);
      }
      return peekRelated(record[NODE], field);
    });
  }

  /** Loads relationships and records again if they are older than five minutes. If that fails, they keep their old values. */
  *renew(links: readonly Link[], query?: Query): Flow {
    for (const link of links) {
      // Several parts of a page may have read the same relationship. The first pass makes it fresh for the others.
      if (!this.#times.isStale(...link)) continue;
      this.#times.note(...link);

      try {
        yield* this.fetchLink(link, query);
      } catch (failure) {
        if (!(failure instanceof ServerError)) throw failure;
      }
    }

    const related = new Set(links.flatMap(([node, field]) => nodesOf(node.link(field))));
    yield* this.use(Departures).renew(this.#times.takeStale(related));
  }

  reload(record: BaseModel, name: string, query?: Query): Run<Related> {
    const field = record.recordSchema.relationship(name);

    return spawn(this, function* () {
      yield* this.fetchLink([record[NODE], field], query);
      return peekRelated(record[NODE], field);
    });
  }

  /** Loads a to-many, also if it was loaded before. If that fails, returns the records that were loaded earlier. */
  loadLatest(record: BaseModel, name: string): Run<Related> {
    const node = record[NODE];
    const field = node.schema.relationship(name);

    return spawn(this, function* () {
      if (isReceived(node.link(field))) {
        // An old list counts as fresh from now on. Otherwise, `load` would send the same request again.
        if (this.#times.isStale(node, field)) this.#times.note(node, field);
        if (yield* orIfFailed(this.fetchLink([node, field]), undefined)) return peekRelated(node, field);
      }
      return yield* this.load(record, name);
    });
  }

  /**
   * Loads a to-many page by page. New members show as soon as they arrive. Members that no page contained are removed at the end.
   */
  *reloadInPages(record: BaseModel, name: string, query: Query, limit: number): Flow<BaseModel[]> {
    const field = record.recordSchema.relationship(name);
    return [...(yield* this.fetchLink([record[NODE], field], { ...query, page: undefined }, limit))];
  }

  *fetchMissing(link: Link, query?: Query): Flow {
    yield* this.fetchLink(link, query);
    this.#times.note(...link);
  }

  /**
   * Loads a relationship from its own address, and returns the records. Unless the query names a page, this loads all pages of a
   * to-many before the list counts as loaded. Otherwise, a save could send only a part of the list.
   */
  *fetchLink([node, field]: Link, query?: Query, limit?: number): Flow<Page<BaseModel>> {
    const { cache } = this.#holdings;
    const [target] = field.targets;
    if (!node.id || !target) return [];

    let request: SentRequest | undefined;
    const ask = (page?: Query['page']) =>
      fromPromise(async (signal) =>
        this.#holdings.read({
          schema: await this.#holdings.schema(target),
          folder: field.folder,
          path: linkPath(node, field),
          query: page ? { ...query, page } : query,
          signal,
          expects: field.kind === 'hasMany' ? 'many' : 'oneOrNone',
          onSend: () => (request ??= cache.history.begin()),
        }),
      );
    const take = (records: readonly BaseModel[], part?: 'page' | 'filtered') =>
      cache.pushRelated(node, field, records, { request, part: query?.filter ? 'filtered' : part });

    try {
      const first = limit ? [] : yield* patiently(ask);
      const isWhole = !limit && (query?.page || !mayBeCut(first));
      const onPage = limit ? (page: BaseModel[]) => take(page, 'page') : undefined;
      const records = isWhole ? first : yield* collectPages(limit ?? first.length, ask, { first, onPage });

      take(records, query?.page && 'page');
      return records;
    } finally {
      if (request) cache.history.end(request);
    }
  }

  #isStale([node, field]: Link): boolean {
    const related = nodesOf(node.link(field));
    return this.#times.isStale(node, field) || related.some((each) => this.#times.isStale(each));
  }

  /** Fetches resources by id, with one request for each type at the same time. If one type is refused, the others still load. */
  *fetchNodes(nodes: readonly RecordNode[], query?: Query): Flow {
    const loads = [...groupToMap(nodes, ({ schema }) => schema.name)].map(([type, some]) =>
      spawn(this, () => this.#fetchOfType(type, some, query)),
    );

    // If there was an outage, report that one, because another try may help.
    const failures = yield* failuresOf(loads);
    const failure = failures.find((each) => !isRefusal(each)) ?? failures[0];
    if (failure) throw failure;

    for (const node of nodes) this.#times.note(node);
  }

  *#fetchOfType(type: string, nodes: readonly RecordNode[], query: Query = {}): Flow {
    const isKnown = yield* fromPromise(() => this.#holdings.knows(type));
    if (!isKnown) return;

    const schema = this.#holdings.catalog.schema(type);
    if (schema.isAbstract) return;

    const ids = nodes.map(({ id }) => id);
    const read = (request: Pick<Read, 'path' | 'query' | 'expects'>) =>
      fromPromise((signal) => this.#holdings.read({ schema, signal, ...request }));

    if (ids.length === 1) {
      yield* read({ path: resourcePath(schema.wireType, ...ids), query, expects: 'one' });
    } else {
      yield* collectByIds(ids, (id, page) =>
        read({
          path: resourcePath(schema.wireType),
          query: { ...query, filter: { id }, page },
          expects: 'many',
        }),
      );
    }
  }
}

/** Use only the path of the link, so that the request always goes to the configured host. */
function linkPath(node: RecordNode, field: RelationshipField): string {
  const link = node.links?.[field.name] ?? '';
  const start = link.indexOf('/v1/');
  return start < 0 ? resourcePath(node.schema.wireType, node.id, field.wireKey) : link.slice(start);
}
