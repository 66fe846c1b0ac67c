import { isGone, isOutage, isRefusal, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { isSameJson } from '@core/store/is-same-json';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { Clock } from '@platform/clock/clock';
import { documentOf } from '../codec/write-resource';
import { namesNextPage, type OutgoingResource, type WireResource } from '../server/document';
import type { Query } from '../server/query';
import { asDocument } from '../server/read-response';
import { resourcePath, Server, type ServerRequest } from '../server/server';
import { Holdings } from '../store/holdings';
import { isSameCreate, type Search, searchFor } from './known-again';
import { perhapsSaved } from './perhaps-saved';

const PAGE_LIMIT = 100;

/** Who saves the same again after this long means another one. */
const FORGOTTEN_AFTER_MS = 60 * 60_000;

/** How far the clocks of the user and of the server may lie apart. */
const CLOCK_TOLERANCE_MS = 10 * 60_000;

/** A create, which stays an open question when its response does not come. */
interface Attempt {
  readonly node: RecordNode;
  readonly sent: OutgoingResource;
  readonly sentAt: number;
  /** The ids of its resource that were known before, and so belong to others. */
  readonly knownIds: ReadonlySet<string>;
}

interface OpenAttempt extends Attempt {
  /** The full type, which says by what it is known again. */
  readonly schema: RecordSchema;
  readonly found?: Found;
}

/** The server's record. It may have the values of any try that was sent for it. */
interface Found {
  readonly id: string;
  readonly tries: readonly OutgoingResource[];
}

/**
 * Sends new records. When no response comes, the server may have carried the create out all the same. So before that record
 * is sent again, the server is asked for it, and what it has is taken over, with all that was changed since.
 */
export class NewRecordSender extends Service {
  readonly #holdings = this.use(Holdings);
  readonly #returnedIds = new Set<string>();
  #open: readonly OpenAttempt[] = [];

  /** Returns the server's response to a create. */
  async send(node: RecordNode, resource: OutgoingResource, query: Query | undefined): Promise<unknown> {
    const earlier = this.#takeEarlier(node, resource);
    const found = earlier && (earlier.found ?? (await this.#find(earlier)));
    if (found) return this.#takeOver(earlier, found, resource, query);

    const knownIds = this.#holdings.cache.knownIds(node.schema);
    const attempt = { node, sent: resource, sentAt: this.#now, knownIds };
    try {
      return await this.#exchange({
        method: 'POST',
        path: resourcePath(node.schema.wireType),
        query,
        body: documentOf(resource),
      });
    } catch (failure) {
      // An ended session is noticed before anything is carried out.
      if (!isOutage(failure) || (failure instanceof ServerError && failure.status === '401')) throw failure;

      const schema = await this.#fullSchema(node.schema);
      if (schema.isInquiry) throw failure;

      this.#open = [...this.#open, { ...attempt, schema }];
      throw searchFor(resource, schema, this.#holdings.catalog) ? failure : perhapsSaved(failure);
    }
  }

  async #takeOver(
    earlier: OpenAttempt,
    { id, tries }: Found,
    resource: OutgoingResource,
    query: Query | undefined,
  ): Promise<unknown> {
    const path = resourcePath(earlier.schema.wireType, id);
    const changes = changesSince(tries, resource);

    try {
      return await this.#exchange(
        changes ? { method: 'PATCH', path, query, body: documentOf({ ...changes, id }) } : { path, query },
      );
    } catch (failure) {
      // The next try takes it over, unless somebody has deleted it.
      const found = { id, tries: [...tries, resource] };
      if (!isGone(failure)) this.#open = [...this.#open, { ...earlier, sent: resource, found }];
      throw failure;
    }
  }

  /** A response that cannot be read tells as little as none. */
  async #exchange(request: ServerRequest): Promise<unknown> {
    const document = asDocument(await this.use(Server).send(request));
    for (const resource of [document.data ?? []].flat()) this.#returnedIds.add(keyOf(resource));

    return document;
  }

  get #now(): number {
    return this.use(Clock).now().getTime();
  }

  /** The earlier attempt leaves the list, so that of two equal records each finds its own. */
  #takeEarlier(node: RecordNode, resource: OutgoingResource): OpenAttempt | undefined {
    const isSame = ({ schema, sent, sentAt }: OpenAttempt) =>
      sentAt > this.#now - FORGOTTEN_AFTER_MS && isSameCreate(sent, resource, schema);

    const earlier = this.#open.find((each) => each.node === node) ?? this.#open.find(isSame);
    this.#open = this.#open.filter((each) => each !== earlier);
    return earlier;
  }

  async #find(earlier: OpenAttempt): Promise<Found | undefined> {
    const { schema, sent, sentAt, knownIds } = earlier;
    const search = searchFor(sent, schema, this.#holdings.catalog);
    if (!search) return undefined;

    const isNew = (found: WireResource) => {
      const createdAt = found.attributes?.['created-at'];
      const isOlder = typeof createdAt === 'string' && Date.parse(createdAt) < sentAt - CLOCK_TOLERANCE_MS;
      return !isOlder && !knownIds.has(String(found.id)) && !this.#returnedIds.has(keyOf(found));
    };

    try {
      const match = (await this.#search(search)).find((found) => isNew(found) && search.isMatch(found));
      if (!match) return undefined;

      this.#returnedIds.add(keyOf(match));
      return { id: String(match.id), tries: [sent] };
    } catch (failure) {
      this.#open = [...this.#open, earlier];
      throw failure;
    }
  }

  async #search({ path, query }: Search): Promise<WireResource[]> {
    const found = new Map<string, WireResource>();

    try {
      for (let offset = 0; ;) {
        const page = { limit: PAGE_LIMIT, offset };
        const document = await this.use(Server).document({ path, query: { ...query, page } });
        const rows = [document.data ?? []].flat();
        const countBefore = found.size;
        for (const row of rows) found.set(keyOf(row), row);

        // An address that knows no paging returns the same rows for ever.
        const isLast = rows.length < PAGE_LIMIT && !namesNextPage(document);
        if (isLast || found.size === countBefore) break;
        offset += rows.length;
      }
    } catch (failure) {
      // Who may not look can still save.
      if (!isRefusal(failure)) throw failure;
    }

    return [...found.values()];
  }

  async #fullSchema(schema: RecordSchema): Promise<RecordSchema> {
    const isKnown = await this.#holdings.knows(schema.resource);
    return isKnown ? this.#holdings.catalog.schema(schema.resource) : schema;
  }
}

function keyOf({ type, id }: WireResource): string {
  return `${type}/${id}`;
}

/** What another try sends otherwise than one of those before it. */
function changesSince(
  tries: readonly OutgoingResource[],
  now: OutgoingResource,
): OutgoingResource | undefined {
  const changed = <Value>(membersOf: (sent: OutgoingResource) => Record<string, Value>) =>
    Object.fromEntries(
      Object.entries(membersOf(now)).filter(([key, value]) =>
        tries.some((each) => !isSameJson(value, membersOf(each)[key])),
      ),
    );

  const attributes = changed((sent) => sent.attributes);
  const relationships = changed((sent) => sent.relationships);
  const isChanged = Object.keys({ ...attributes, ...relationships }).length > 0;

  return isChanged ? { type: now.type, attributes, relationships } : undefined;
}
