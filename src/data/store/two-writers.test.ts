// Two users edit the same books. The server takes each user's requests in order, and its responses arrive in any order.
import { settled } from '@testing/platform-app';
import { PROPERTY_RUNS } from '@testing/property-runs';
import { type ScriptedRequest, scriptedStore } from '@testing/scripted-store';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import type { OutgoingResource, WireReference } from '../server/document';
import { Holdings } from './holdings';

const IDS = ['1', '2'] as const;
const FIELDS = ['title', 'pageCount', 'authorId'] as const;
const COPY = 'shelf.list.book';
const READS = ['book', 'author', COPY] as const;
const ACTIONS = [
  'edit',
  'edit and save',
  'edit and save',
  'read',
  'read',
  'deliver',
  'deliver',
  'refuse',
] as const;

type Id = (typeof IDS)[number];
type Field = (typeof FIELDS)[number];
/** The keys look like "1 title". Every edit writes a new number. */
type Values = Map<`${Id} ${Field}`, number>;

const keysOf = (ids: readonly Id[], fields: readonly Field[] = FIELDS) =>
  ids.flatMap((id) => fields.map((field) => `${id} ${field}` as const));

class BookServer {
  readonly values: Values = new Map(keysOf(IDS).map((key) => [key, 0]));
  /** All values that the server has had, oldest first. */
  readonly versions = [...this.values];
  readonly #authorIds = new Set([0]);

  write(id: Id, { attributes = {}, relationships = {} }: Partial<OutgoingResource>): void {
    const author = relationships.author?.data as WireReference | undefined;
    const sent = { title: attributes.title, pageCount: attributes['page-count'], authorId: author?.id };

    for (const field of FIELDS.filter((each) => sent[each] !== undefined)) {
      this.values.set(`${id} ${field}`, Number(sent[field]));
      this.versions.push([`${id} ${field}`, Number(sent[field])]);
    }
    if (author) this.#authorIds.add(Number(author.id));
  }

  book(id: Id) {
    const value = (field: Field) => this.values.get(`${id} ${field}`);
    return {
      type: 'books',
      id,
      attributes: { title: String(value('title')), 'page-count': value('pageCount') },
      relationships: { author: { data: { type: 'authors', id: String(value('authorId')) } } },
    };
  }

  get authors() {
    return [...this.#authorIds].map((authorId) => {
      const ids = IDS.filter((id) => this.values.get(`${id} authorId`) === authorId);
      const books = { data: ids.map((id) => ({ type: 'books', id })) };
      return { type: 'authors', id: String(authorId), relationships: { books } };
    });
  }
}

interface Exchange {
  request: ScriptedRequest;
  sentAt: number;
  /** The type that this request reads. */
  read?: (typeof READS)[number];
  /** Set if this request is a save: the book's id, and the values that the user had edited. */
  save?: { id: Id; edits: Values };
  served?: { response: unknown; values: Values };
}

/** One user's store, and the values that it must show. That is the user's own edit, or else the value from the newest request. */
class User {
  readonly scripted = scriptedStore();
  readonly store = this.scripted.store;
  readonly exchanges: Exchange[] = [];

  readonly #edits: Values = new Map();
  readonly #known = new Map<string, { value: number; rank: number }>();
  #time = 0;

  constructor(private readonly server: BookServer) {
    for (const type of ['book', COPY] as const)
      this.store.push({ data: IDS.map((id) => server.book(id)) }, type);
  }

  get isWaiting(): boolean {
    return this.exchanges.some(({ served }) => !served);
  }

  edit(id: Id, field: Field, value: number): void {
    Reflect.set(this.store.peek('book', id) ?? {}, field, field === 'pageCount' ? value : String(value));
    this.#edits.set(`${id} ${field}`, value);
  }

  /** Collects the requests that were sent since the last step. */
  async noteRequests(): Promise<void> {
    await settled();

    for (const request of this.scripted.requests.splice(0)) {
      const { line } = request;
      const id = IDS.find((each) => line.endsWith(`books/${each}`));
      // The store also sends reads by itself, when a list lacks a book.
      const read = line.includes('/authors') ? 'author' : line.includes('fields[books]') ? COPY : 'book';
      const save = id && { id, edits: new Map([...this.#edits].filter(([key]) => key.startsWith(id))) };
      this.exchanges.push({ request, sentAt: ++this.#time, save, read: save ? undefined : read });
    }
  }

  /** Lets the server handle the next request. Returns the values that the user wanted to save. */
  serveNext(): Values {
    const { server } = this;
    const exchange = this.exchanges.find(({ served }) => !served);
    if (!exchange) return new Map();

    const { request, read, save } = exchange;
    if (save) server.write(save.id, (request.body as { data: OutgoingResource }).data);

    const list = read === 'author' ? server.authors : IDS.map((id) => server.book(id));
    exchange.served = {
      response: { data: save ? server.book(save.id) : list },
      values: new Map(server.values),
    };
    return save?.edits ?? new Map();
  }

  async refuseNext(): Promise<void> {
    const index = this.exchanges.findIndex(({ served }) => !served);
    if (index >= 0) await this.exchanges.splice(index, 1)[0]?.request.respond({ errors: [] }, 422);
  }

  async deliver(pick: number): Promise<void> {
    const exchange = this.exchanges.filter(({ served }) => served).at(-1 - pick) ?? this.exchanges[0];
    if (!exchange?.served) return;

    const { request, sentAt, read, save, served } = exchange;
    this.exchanges.splice(this.exchanges.indexOf(exchange), 1);
    const arrivedAt = ++this.#time;

    for (const key of save ? keysOf([save.id]) : keysOf(IDS, read === 'author' ? ['authorId'] : FIELDS)) {
      // The saved values replace those of every read that was sent before the save's response arrived.
      const rank = save?.edits.has(key) ? arrivedAt : sentAt;
      const value = served.values.get(key) ?? 0;

      for (const type of save ? ['book', COPY] : [read === COPY ? COPY : 'book']) {
        if (rank > (this.#known.get(`${type} ${key}`)?.rank ?? 0))
          this.#known.set(`${type} ${key}`, { value, rank });
      }
      if (save && save.edits.get(key) === this.#edits.get(key)) this.#edits.delete(key);
    }
    await request.respond(served.response);
  }

  check(): void {
    for (const id of IDS) {
      const [book, copy] = [this.store.peek('book', id), this.store.peek(COPY, id)];
      const known = (type: string, field: Field) => this.#known.get(`${type} ${id} ${field}`)?.value ?? 0;

      expect(FIELDS.map((field) => Number(book?.[field]))).toEqual(
        FIELDS.map((field) => this.#edits.get(`${id} ${field}`) ?? known('book', field)),
      );

      // After a save, the light copy gets the full record's values, which may be even newer.
      for (const field of ['title', 'authorId'] as const) {
        const versions = this.server.versions
          .filter(([key]) => key === `${id} ${field}`)
          .map(([, value]) => value);
        expect(versions.slice(versions.indexOf(known(COPY, field)))).toContain(Number(copy?.[field]));
      }
    }
    const remembered = this.scripted.app.use(Holdings).cache.history.since({ moment: 0, isSave: false });
    if (this.exchanges.length === 0) expect(remembered).toHaveProperty('writes', []);
  }
}

const steps = fc.array(
  fc.record({
    action: fc.constantFrom(...ACTIONS),
    user: fc.constantFrom(0 as const, 1 as const),
    id: fc.constantFrom(...IDS),
    field: fc.constantFrom(...FIELDS),
    read: fc.constantFrom(...READS),
    pick: fc.nat(2),
    isServed: fc.boolean(),
  }),
  { maxLength: 100, size: 'max' },
);

test("with a second writer and responses in any order, nobody's edit is lost and no newer value is undone", async () => {
  const property = fc.asyncProperty(steps, async (taken) => {
    const server = new BookServer();
    const users = [new User(server), new User(server)] as const;
    const meant = new Map(server.values);

    for (const [index, { action, id, field, read, pick, isServed, ...step }] of taken.entries()) {
      const user = users[step.user];

      if (action.startsWith('edit')) user.edit(id, field, index + 1);
      if (action === 'edit and save')
        user.store
          .peek('book', id)
          ?.save()
          .then(undefined, () => {});
      if (action === 'read') user.store.query(read).then(undefined, () => {});
      if (action === 'deliver') await user.deliver(pick);
      if (action === 'refuse') await user.refuseNext();

      await user.noteRequests();
      while (isServed && user.isWaiting) for (const [key, value] of user.serveNext()) meant.set(key, value);

      user.check();
      expect(server.values).toEqual(meant);
    }

    // Cancel the open requests. Otherwise they would fail a minute later, during another test.
    for (const { request } of users.flatMap(({ exchanges }) => exchanges)) await request.drop();
  });

  await fc.assert(property, PROPERTY_RUNS);
}, 600_000);
