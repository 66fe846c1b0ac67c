import { ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { RecordCache } from '@core/store/record-cache';
import { RecordCatalog } from '@core/store/record-catalog';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import type { RelationshipField } from '@core/store/relationship-field';
import type { Meta } from '@core/store/resource-data';
import type { SentRequest } from '@core/store/write-history';
import { destinationOf } from '../codec/destinations';
import { withFieldSets } from '../codec/field-sets';
import { type ConvertedResponse, type Destination, ResponseReader } from '../codec/response-reader';
import { Masking } from '../masking/masking';
import type { BaseModel } from '../records/base-model';
import { namesNextPage, type WireDocument } from '../server/document';
import type { Query } from '../server/query';
import { unreadableResponse } from '../server/read-response';
import { Server } from '../server/server';
import { RecordTypeLoader } from './record-type-loader';

/** The records of a query, with the `meta` of the whole response. Its `payload-size` is the size in KiB. */
export type QueryResult<Item> = Item[] & { readonly meta: Meta; readonly hasNextPage: boolean };

export interface Read {
  schema: RecordSchema;
  /** The folder whose light copies get the values. Needed if `schema` belongs to no folder. */
  folder?: string;
  path: string;
  query?: Query;
  signal?: AbortSignal;
  isUrgent?: boolean;
  /** How many resources the response should contain. Otherwise the read fails. */
  expects: 'one' | 'many' | 'oneOrNone';
  onSend?: () => void;
}

/** Sends reads, and stores their responses. Only the store and its loaders use this. Screens use `Store`. */
export class Holdings extends Service {
  readonly catalog = new RecordCatalog();
  readonly cache = new RecordCache(this.app, this.catalog, (node, field) => this.onDemand?.(node, field));

  onDemand: ((node: RecordNode, field: RelationshipField) => void) | undefined;

  async knows(type: string): Promise<boolean> {
    if (!this.catalog.has(type)) await this.use(RecordTypeLoader).loadAll();
    return this.catalog.has(type);
  }

  async schema(type: string): Promise<RecordSchema> {
    await this.knows(type);
    return this.catalog.schema(type);
  }

  async read(read: Read): Promise<QueryResult<BaseModel>> {
    const { history } = this.cache;
    let request: SentRequest | undefined;

    try {
      const document = await this.use(Server).document({
        ...read,
        query: this.queryFor(read.schema, read.query),
        onSend: () => {
          read.onSend?.();
          request = history.begin();
        },
      });
      await this.use(Masking).prepare();
      read.signal?.throwIfAborted();

      return this.#take(document, read, request);
    } finally {
      if (request) history.end(request);
    }
  }

  /**
   * Adds the lists of fields to a query. Without a query, the server sends all fields. Made-up names in a filter
   * are replaced by the real ones.
   */
  queryFor(schema: RecordSchema, query: Query | undefined): Query | undefined {
    const filter = this.use(Masking).unMock(query?.filter);
    return query && withFieldSets({ ...query, filter }, schema, this.catalog);
  }

  convert(document: WireDocument, destination: Destination, primaryType?: RecordSchema): ConvertedResponse {
    try {
      return new ResponseReader(this.cache, destination, this.use(Masking)).read(document, primaryType);
    } catch (cause) {
      throw cause instanceof ServerError ? cause : Object.assign(unreadableResponse(), { cause });
    }
  }

  store({ resources, primaryCount }: ConvertedResponse, request?: SentRequest): BaseModel[] {
    const records = this.cache.push(resources, request);

    return records.slice(0, primaryCount).filter((record) => record !== undefined) as BaseModel[];
  }

  #take(document: WireDocument, { schema, folder, query, expects }: Read, request?: SentRequest) {
    const { data } = document;
    if (Array.isArray(data) !== (expects === 'many') || (expects === 'one' && !data))
      throw unreadableResponse();

    const converted = this.convert(document, destinationOf(schema, this.catalog, folder));
    const records = this.store(converted, request);
    const meta = { ...document.meta, 'payload-size': this.use(Server).sizeOf(document) / 1024 };

    // Count the rows of the response, not the records. One of those may have been deleted meanwhile.
    const hasNextPage =
      namesNextPage(document) || (Array.isArray(data) && data.length === query?.page?.limit);

    return Object.defineProperties(records, {
      meta: { value: meta },
      hasNextPage: { value: hasNextPage },
    }) as QueryResult<BaseModel>;
  }
}
