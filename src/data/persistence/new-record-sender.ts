import { isGone, isOutage, isRefusal, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import { isSameJson } from '@core/store/is-same-json';
import type { RecordNode } from '@core/store/record-node';
import type { RecordSchema } from '@core/store/record-schema';
import { Clock } from '@platform/clock/clock';
import { documentOf } from '../codec/write-resource';
import {
  namesNextPage,
  type OutgoingResource,
  type WireDocument,
  type WireResource,
} from '../server/document';
import type { Query } from '../server/query';
import { asDocument } from '../server/read-response';
import { resourcePath, Server, type ServerRequest } from '../server/server';
import { Holdings } from '../store/holdings';
import { isSameCreate, type Search, searchFor } from './known-again';
import { perhapsSaved } from './perhaps-saved';

const PAGE_LIMIT = 100;

/** A server that passes over a guessed filter would send its whole collection. */
const MOST_GUESSED = 500;

/** Who saves the same again after this long means another one. */
const FORGOTTEN_AFTER_MS = 60 * 60_000;

/** How far the clocks of the user and of the server may lie apart. */
const CLOCK_TOLERANCE_MS = 10 * 60_000;

/** A create, which stays an open question when its response does not come. */
interface Attempt {
  readonly node: RecordNode;
  /** The full type, which says by what it is known again. */
  readonly schema: RecordSchema;
  readonly sent: OutgoingResource;
  readonly sentAt: number;
  readonly submit: Submit | undefined;
  /** The ids of its resource that were known before, and so belong to others. */
  readonly knownIds: ReadonlySet<string>;
  readonly found?: Found;
  /** The user knows that it was created, so that only the same form means it by an equal one. */
  readonly wasHeard?: boolean;
}

/** The server's record. It may have the values of any try that was sent for it. */
interface Found {
  readonly id: string;
  readonly tries: readonly OutgoingResource[];
}

/** The submit that is under way, of a form that keeps no records itself. */
interface Submit {
  readonly form: object;
  /** The types of all that it has tried to create. */
  readonly triedTypes: string[];
  /** What it has created so far. */
  created: readonly Attempt[];
  hasFailedSave: boolean;
}

/**
 * Sends new records, and sees to it that a second try makes no twin. When no response comes, the server may have carried the
 * create out all the same, so it is asked before that record is sent again. When a form fails after its first steps, it
 * takes them all again. In both cases what the server has is taken over, with all that was changed since.
 */
export class NewRecordSender extends Service {
  readonly #holdings = this.use(Holdings);
  readonly #returnedIds = new Set<string>();
  #open: readonly Attempt[] = [];
  #submit: Submit | undefined;

  /** For a form that keeps no records itself. Returns what to call at the end of its submit. */
  beginSubmit(form: object): (isSaved: boolean) => void {
    const submit: Submit = { form, triedTypes: [], created: [], hasFailedSave: false };
    this.#submit = submit;

    return (isSaved) => {
      if (this.#submit === submit) this.#submit = undefined;

      if (isSaved) this.#open = this.#open.filter((each) => each.submit?.form !== form);
      else if (submit.hasFailedSave) this.#open = [...this.#open, ...submit.created];
    };
  }

  /** Told of each save that fails, since what fails otherwise, such as an export, has to be created anew. */
  noteFailedSave(): void {
    if (this.#submit) this.#submit.hasFailedSave = true;
  }

  /** Returns the server's response to a create. */
  async send(node: RecordNode, resource: OutgoingResource, query: Query | undefined): Promise<unknown> {
    const submit = this.#submit;
    submit?.triedTypes.push(resource.type);

    const earlier = this.#takeEarlier(node, resource);
    const found = earlier && (earlier.found ?? (await this.#find(earlier)));
    const taken = found && (await this.#takeOver(earlier, found, resource, query));
    if (taken) {
      this.#noteCreated(submit, { ...earlier, submit, sent: resource }, taken);
      return taken;
    }

    return this.#create(node, resource, query, submit);
  }

  async #create(
    node: RecordNode,
    resource: OutgoingResource,
    query: Query | undefined,
    submit: Submit | undefined,
  ): Promise<WireDocument> {
    const knownIds = this.#holdings.cache.knownIds(node.schema);
    const schema = await this.#fullSchema(node.schema);
    const attempt = { node, schema, sent: resource, sentAt: this.#now, submit, knownIds };

    try {
      const created = await this.#exchange({
        method: 'POST',
        path: resourcePath(node.schema.wireType),
        query,
        body: documentOf(resource),
      });
      this.#noteCreated(submit, attempt, created);
      return created;
    } catch (failure) {
      // An ended session is noticed before anything is carried out.
      const isUnheard = isOutage(failure) && !(failure instanceof ServerError && failure.status === '401');
      if (!isUnheard || schema.isInquiry) throw failure;

      this.#open = [...this.#open, attempt];
      const search = searchFor(resource, schema, this.#holdings.catalog);
      throw search && !search.isGuess ? failure : perhapsSaved(failure);
    }
  }

  #noteCreated(submit: Submit | undefined, attempt: Attempt, { data }: WireDocument): void {
    const id = data && !Array.isArray(data) && data.id;
    if (!submit || !id || attempt.schema.isInquiry) return;

    const found = { id: String(id), tries: [attempt.sent] };
    submit.created = [...submit.created, { ...attempt, found, wasHeard: true }];
  }

  /** Returns nothing once somebody has deleted it. */
  async #takeOver(
    earlier: Attempt,
    { id, tries }: Found,
    resource: OutgoingResource,
    query: Query | undefined,
  ): Promise<WireDocument | undefined> {
    const path = resourcePath(earlier.schema.wireType, id);
    const changes = changesSince(tries, resource);

    try {
      return await this.#exchange(
        changes ? { method: 'PATCH', path, query, body: documentOf({ ...changes, id }) } : { path, query },
      );
    } catch (failure) {
      if (isGone(failure)) return undefined;

      const found = { id, tries: [...tries, resource] };
      this.#open = [...this.#open, { ...earlier, sent: resource, found }];
      throw failure;
    }
  }

  /** A response that cannot be read tells as little as none. */
  async #exchange(request: ServerRequest): Promise<WireDocument> {
    const document = asDocument(await this.use(Server).send(request));
    for (const resource of [document.data ?? []].flat()) this.#returnedIds.add(keyOf(resource));

    return document;
  }

  get #now(): number {
    return this.use(Clock).now().getTime();
  }

  /**
   * The same record, an equal one, or the same form's only one with its type and links, whatever else was corrected. Of several, a
   * form may leave out those that it has saved. It leaves the list, so that of two equal records each finds its own.
   */
  #takeEarlier(node: RecordNode, resource: OutgoingResource): Attempt | undefined {
    const isOfThisForm = ({ submit }: Attempt) => submit !== undefined && submit.form === this.#submit?.form;

    const isSame = (attempt: Attempt) =>
      attempt.sentAt > this.#now - FORGOTTEN_AFTER_MS &&
      (!attempt.wasHeard || isOfThisForm(attempt)) &&
      isSameCreate(attempt.sent, resource, attempt.schema);

    // Other work on the page may create records of that type meanwhile, but hardly with the same links.
    const isSameStep = (attempt: Attempt) =>
      isOfThisForm(attempt) &&
      attempt.sent.type === resource.type &&
      isSameJson(attempt.sent.relationships, resource.relationships) &&
      attempt.submit?.triedTypes.filter((type) => type === resource.type).length === 1;

    const earlier =
      this.#open.find((each) => each.node === node) ?? this.#open.find(isSame) ?? this.#open.find(isSameStep);
    this.#open = this.#open.filter((each) => each !== earlier);
    return earlier;
  }

  async #find(earlier: Attempt): Promise<Found | undefined> {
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

  async #search({ path, query, isGuess }: Search): Promise<WireResource[]> {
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
        offset += rows.length;
        if (isLast || found.size === countBefore || (isGuess && offset >= MOST_GUESSED)) break;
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
