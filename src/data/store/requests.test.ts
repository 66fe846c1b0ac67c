import { NO_RESPONSE, ServerError } from '@core/errors/server-error';
import { belongsTo, string } from '@core/store/fields';
import { FailureReporter } from '@core/tasks/failure-reporter';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { freezeTime, settled } from '@testing/platform-app';
import type { Author, Book } from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { autorun } from 'mobx';
import { describe, expect, test, vi } from 'vitest';
import { withFieldSets } from '../codec/field-sets';
import { lightCopy } from '../records/record';

const API = 'https://server.test/v1';
const to = (type: string, id: string) => ({ data: { type, id } });
const book = (id: string, attributes = {}, relationships = {}) => ({
  type: 'books',
  id,
  attributes,
  relationships,
});

function withBook(attributes = {}, relationships = {}, options = {}) {
  const scripted = scriptedStore(undefined, options);
  const [held] = scripted.store.push({ data: book('1', attributes, relationships) }, 'book') as [Book];
  return { ...scripted, held };
}

describe('reading', () => {
  test('a query sends its keys as written, and returns records with the top meta', async () => {
    const { store, nextRequest } = scriptedStore();
    const run = store.query('book', {
      filter: { 'start-on-min': new Date(0), job_site: [1, 2], isLent: false, q: 'a&b', skipped: undefined },
      include: [{ author: ['biography'] }],
      sort: '-created-at',
      page: { limit: 15, offset: 30 },
      meta: { job_production_plan: 'key1,key2' },
    });

    const request = await nextRequest();
    expect(request.line).toBe(
      `GET ${API}/books?filter[start-on-min]=1970-01-01T00:00:00.000Z&filter[job_site]=1,2&filter[isLent]=false` +
        '&filter[q]=a&b&include=author,author.biography&sort=-created-at,id&page[limit]=15&page[offset]=30' +
        '&meta[job_production_plan]=key1,key2',
    );
    expect(request.init.headers).toMatchObject({
      Authorization: 'Bearer secret',
      Accept: 'application/vnd.api+json',
    });

    await request.respond({
      data: [
        { type: 'novels', id: '1', attributes: { protagonist: 'Ann', 'page-count': '12.5', unknown: 1 } },
        { type: 'pamphlets', id: '2' },
      ],
      meta: { 'record-count': 2 },
    });
    const books = await run;
    expect(books.map((found) => [found.modelName, found.pageCount])).toEqual([['novel', 12.5]]);
    expect(books.meta['record-count']).toBe(2);
    expect(books.meta['payload-size']).toBeGreaterThan(0.1);
  });

  test('find returns a held record at once, refreshes it behind, and merges held, resource and document meta', async () => {
    const { store, held, nextRequest } = withBook({ title: 'Old' });
    held.mergeMeta({ a: 1, b: 2, x: 0 });
    expect(store.find('book', '1').value).toBe(held);

    const request = await nextRequest();
    expect(request.line).toBe(`GET ${API}/books/1`);
    await request.respond({
      data: { ...book('1', { title: 'New' }), meta: { b: 3, x: 1 } },
      meta: { x: 2, y: 3 },
    });
    expect([held.title, held.meta]).toEqual(['New', { a: 1, b: 3, x: 2, y: 3 }]);
  });

  test('ids cannot change the path', async () => {
    const { store, requests } = scriptedStore();
    await expect(store.find('book', '..')).rejects.toThrow('could not be found');
    expect(requests).toEqual([]);
  });

  test('a response that brings nothing new notifies nobody', () => {
    const fields = [
      { 'printed-at': '2024-03-01T10:00:00Z', keywords: ['a'] },
      { author: to('authors', '5') },
    ] as const;
    const { store, held } = withBook(...structuredClone(fields));
    const seen: unknown[] = [];
    autorun(() =>
      seen.push([held.printedAt, held.keywords, held.authorId, held.meta, store.peekAll('book')]),
    );

    store.push({ data: book('1', ...structuredClone(fields)) });
    expect(seen).toHaveLength(1);
    store.push({ data: book('1', { 'printed-at': '2024-03-01T10:00:00.001Z' }) });
    expect(seen).toHaveLength(2);
  });

  test.each([
    ['not JSON', 'oops', 200, 'could not be read'],
    ['no data', { meta: {} }, 200, 'could not be read'],
    ['one record for a list', { data: book('1', { title: 'New' }) }, 200, 'could not be read'],
    [
      'a resource without an id',
      { data: [book('1', { title: 'New' }), { type: 'books' }] },
      200,
      'could not be read',
    ],
    [
      'a broken link',
      { data: [book('1', { title: 'New' }), book('2', {}, { author: { data: 5 } })] },
      200,
      'could not be read',
    ],
    ['an HTML error page', '<h1>Bad gateway</h1>', 502, 'status 502'],
    ['a refusal', { errors: [{ status: 403, title: 'Forbidden' }] }, 403, 'Forbidden'],
    ['a dropped connection', undefined, 0, 'could not be reached'],
  ])('%s fails readably and leaves the store as it was', async (_case, body, status, detail) => {
    const { store, held, nextRequest } = withBook({ title: 'Old' });
    const failure = store.query('book').then(undefined, (error: unknown) => error);

    const request = await nextRequest();
    await (status ? request.respond(body, status) : request.drop());

    expect(await failure).toBeInstanceOf(ServerError);
    expect(await failure).toMatchObject({
      status: status > 299 ? String(status) : NO_RESPONSE,
      errors: [{ detail: expect.stringContaining(detail) }],
    });
    expect([held.title, store.peekAll('book')]).toEqual(['Old', [held]]);
  });

  test('an id keeps the type that it first arrived under, until it is unloaded', () => {
    const { store } = scriptedStore();
    const typeOf = (type: string, id: string) => store.push({ data: { type, id } })[0]?.modelName;

    expect([typeOf('novels', '8'), typeOf('books', '8'), typeOf('almanacs', '8')]).toEqual([
      'novel',
      'novel',
      'novel',
    ]);
    expect([typeOf('books', '9'), typeOf('novels', '9')]).toEqual(['book', 'book']);

    store.peek('book', '8')?.unloadRecord();
    expect(typeOf('almanacs', '8')).toBe('almanac');
    expect(store.peek('novel', '8')).toBeUndefined();
  });

  test('a load hook can add a light copy', () => {
    const { store } = scriptedStore();
    store.push({ data: { type: 'authors', id: '9', attributes: { name: 'Ann' } } });
    expect([store.peek('author', '9')?.name, store.peek('author-lite', '9')?.name]).toEqual(['Ann', 'Ann']);
  });
});

test('eight requests read at a time, and a save does not wait for them', async () => {
  const { store, requests } = scriptedStore(undefined, { readsBeforeSaves: true });
  const [saved] = store.push({ data: book('1', {}, { genres: { data: [] } }) }, 'book') as [Book];
  const runs = Array.from({ length: 10 }, (_, at) => store.find('book', String(at + 2)));
  await settled();
  expect(requests).toHaveLength(8);

  // Before this save, the store reads the book's genres again.
  saved.genres = [store.create('genre')];
  saved.save().wait(() => undefined);
  runs[8]?.cancel();
  await settled();
  expect(requests.at(-1)?.line).toContain(`GET ${API}/books/1?`);
  await requests.at(-1)?.respond({ data: book('1', {}, { genres: { data: [] } }) });
  await settled();
  expect(requests.at(-1)?.line).toContain('PATCH');

  await requests[0]?.respond({ data: { type: 'books', id: '2' } });
  expect(requests.slice(10).map(({ line }) => line)).toEqual([`GET ${API}/books/11`]);
});

test('a read whose turn comes after a save brings what a colleague has changed since', async () => {
  const { store, requests } = scriptedStore();
  const [saved] = store.push({ data: book('1', { title: 'Old' }) }, 'book') as [Book];
  for (let id = 2; id < 10; id++) store.find('book', String(id)).wait(() => undefined);
  store.query('book').wait(() => undefined);
  await settled();

  saved.title = 'Ours';
  saved.save().wait(() => undefined);
  await settled();
  await requests.at(-1)?.respond();

  await requests[0]?.respond({ data: book('2') });
  await requests.at(-1)?.respond({ data: [book('1', { title: 'Theirs' })] });
  expect(saved.title).toBe('Theirs');
});

test('a read that is given up after its turn fails for nobody but its caller', async () => {
  freezeTime();
  const { store, requests } = scriptedStore();
  const [left, lost] = [store.query('book'), store.query('author')];
  lost.wait(() => undefined);
  await settled();

  vi.advanceTimersByTime(11_000);
  left.cancel();
  await requests[1]?.drop();
  // If the failure had no handler, it would be thrown here.
  await settled();
  expect(lost.isError).toBe(true);
});

describe('light copies', () => {
  test('ask for their own fields, land in their folder, and leave the full records alone', async () => {
    const { store, held, nextRequest } = withBook({ title: 'Full' });
    const run = store.query('shelf.list.book', { include: 'author,genres' });

    const request = await nextRequest();
    expect(request.line).toBe(
      `GET ${API}/books?include=author,genres&fields[books]=title,author,genres,shelf-mark&fields[authors]=name,books`,
    );
    await request.respond({
      data: [
        {
          ...book(
            '1',
            { title: 'Copy' },
            { author: to('authors', '5'), genres: { data: [{ type: 'genres', id: '3' }] } },
          ),
          type: 'novels',
        },
      ],
      included: [
        { type: 'authors', id: '5', attributes: { name: 'Ann' } },
        { type: 'genres', id: '3' },
      ],
    });

    const [copy] = await run;
    expect([copy?.modelName, copy?.byline, copy?.author?.books]).toEqual(['shelf.list.book', 'A', [copy]]);
    expect([copy?.genres[0]?.modelName, copy?.genres[0]?.books]).toEqual(['genre', []]);
    expect([held.title, store.peekAll('author')]).toEqual(['Full', []]);
  });

  const Bare = lightCopy('bare', 'book');
  const Own = lightCopy('own', 'book', ['title'], {}, { fieldSet: 'own' });
  const Following = lightCopy(
    'following',
    'book',
    [],
    { name: string, author: belongsTo('author') },
    { fieldSet: 'includes' },
  );

  test.each([
    ['book', { fields: { books: 'title' } }, { books: 'title' }],
    [
      'book',
      { include: 'author.biography', fields: { books: 'title', authors: 'name' } },
      { books: ['title', 'author'], authors: ['name', 'biography'] },
    ],
    ['author-lite', {}, { authors: ['name'] }],
    ['author-lite', { fields: { authors: 'company-name' } }, { authors: ['company-name'] }],
    ['bare.book', {}, { books: ['id'] }],
    ['own.book', { fields: { users: 'name' } }, { books: ['title'] }],
    [
      'shelf.list.margin-note',
      {},
      {
        'margin-notes': ['driver-day', 'subject'],
        authors: ['name', 'books'],
        books: ['title', 'author', 'genres', 'shelf-mark'],
      },
    ],
    [
      'following.book',
      { include: 'author,author.biography,nothing.author', fields: { books: 'name' } },
      { books: ['name', 'author'], authors: ['id', 'biography'], biographies: ['id'] },
    ],
  ])('the field sets of %s for %j', (type, query, fields) => {
    const { catalog } = scriptedStore().store;
    catalog.register([Bare, Own, Following]);
    expect(withFieldSets(query, catalog.schema(type), catalog).fields).toEqual(fields);
  });
});

describe('saving', () => {
  test('a new record sends what was set and its defaults, under the wire names', async () => {
    const { store, nextRequest } = scriptedStore();
    const [prequel] = store.push({ data: { type: 'novels', id: '4' } }, 'novel');
    const almanac = store.create('almanac', {
      printedAt: new Date(0),
      authorId: '5',
      prequel,
      sales: { total: 1 },
    });
    almanac.mergeMeta({ never: 'sent' });
    const run = almanac.save({ include: 'author' });

    const request = await nextRequest();
    expect(request.line).toBe(`POST ${API}/almanacs?include=author`);
    expect(request.body).toEqual({
      data: {
        type: 'almanacs',
        attributes: {
          status: 'draft',
          'printed-at': '1970-01-01T00:00:00.000Z',
          'is-lent': false,
          keywords: [],
          'is-oversized': false,
        },
        relationships: { author: to('authors', '5'), prequel: to('books', '4') },
      },
    });

    await request.respond(
      { data: { type: 'books', id: '7' }, included: [{ type: 'authors', id: '5' }] },
      201,
    );
    expect(await run).toBe(store.peek('almanac', '7'));
    expect(almanac.hasDirtyAttributesOrRelationships).toBe(false);
    expect(almanac.author?.books).toEqual([almanac]);
  });

  test('a polymorphic link is set by id and type in either order, or from any record', async () => {
    const { store, nextRequest } = scriptedStore();
    const [copy] = store.push({ data: book('12') }, 'shelf.list.book');
    const pointed = store.create('margin-note', { driverDayId: '3' });
    pointed.pointAt('subject', copy);

    for (const note of [
      store.create('margin-note', { subjectId: '12', subjectModelName: 'book', driverDayId: '3' }),
      store.create('margin-note', { subjectModelName: 'book', subjectId: '12', driverDayId: '3' }),
      store.create('shelf.list.margin-note', { subject: copy, driverDayId: '3' }),
      pointed,
    ]) {
      note.save().cancel();
      expect((await nextRequest()).body).toEqual({
        data: {
          type: 'margin-notes',
          attributes: { body: '' },
          relationships: { subject: to('books', '12'), 'trucker-shift-set': to('authors', '3') },
        },
      });
    }
  });

  test('a to-many goes out only when edited from its own side, with the members that are not loaded', async () => {
    const genres = { data: [{ type: 'genres', id: '1' }] };
    const { store, held, nextRequest } = withBook({}, { genres }, { readsBeforeSaves: true });
    const [genre] = store.push({ data: { type: 'genres', id: '2' } }, 'genre');
    if (!genre) throw new Error('No genre');
    held.genres = [...held.genres, genre];

    genre.save().cancel();
    expect((await nextRequest()).body).toEqual({ data: { type: 'genres', id: '2' } });
    held.save().cancel();
    const reading = await nextRequest();
    expect(reading.line).toBe(`GET ${API}/books/1?fields[books]=genres&include=genres`);
    await reading.respond({ data: book('1', {}, { genres: { data: [{ type: 'genres', id: '3' }] } }) });
    expect((await nextRequest()).body).toEqual({
      data: {
        type: 'books',
        id: '1',
        relationships: {
          genres: {
            data: [
              { type: 'genres', id: '2' },
              { type: 'genres', id: '3' },
            ],
          },
        },
      },
    });
  });

  test('saves queue, and an edit made in flight survives the response and goes out next', async () => {
    const { held, nextRequest, requests } = withBook({ title: 'A' }, { author: to('authors', '5') });
    Object.assign(held, { title: 'B', authorId: '7' });
    const first = held.save();
    const request = await nextRequest();
    Object.assign(held, { title: 'A', authorId: '5' });
    const second = held.save();

    expect(request.line).toBe(`PATCH ${API}/books/1`);
    expect(requests).toEqual([]);
    expect(held.isSaving).toBe(true);
    await request.respond({ data: book('1', { title: 'B' }) });
    await first;

    const next = await nextRequest();
    expect(next.body).toEqual({ data: book('1', { title: 'A' }, { author: to('authors', '5') }) });
    await next.respond('', 204);
    await second;
    held.rollback();
    expect(held.title).toBe('A');
    expect(held.authorId).toBe('5');
    expect(held.isSaving).toBe(false);
  });

  test('cancelling a task aborts its read but not its save', async () => {
    const { store, held, nextRequest } = withBook({ title: 'A' });
    held.title = 'B';
    const saving = task({}, function* (): Flow {
      yield* held.save();
    }).perform();
    const reading = task({}, function* (): Flow {
      yield* store.query('book');
    }).perform();
    const [read, save] = [await nextRequest(), await nextRequest()];
    saving.cancel();
    reading.cancel();

    await read.respond({ data: [book('2')] });
    await save.respond({ data: book('1', { title: 'B!' }) });
    expect([read.init.signal?.aborted, held.title, store.peekAll('book')]).toEqual([true, 'B!', [held]]);
  });

  test('a refused delete comes back; an accepted one is not revived by a late response', async () => {
    const { store, held, nextRequest } = withBook({ title: 'A' });
    const refused = held.destroyRecord().then(undefined, () => {});
    await (await nextRequest()).respond({ errors: [{ detail: 'In use' }] }, 422);
    await refused;
    expect(held.isDeleted).toBe(false);

    const poll = store.query('book');
    const late = await nextRequest();
    const destroyed = held.destroyRecord();
    const request = await nextRequest();
    await request.respond('', 204);
    await destroyed;
    await late.respond({ data: [book('1')] });

    expect([request.line, await poll, store.peekAll('book')]).toEqual([`DELETE ${API}/books/1`, [], []]);
    expect([held.isDeleted, held.title, held.getValue('title'), held.getValue('genres')]).toEqual([
      true,
      'A',
      undefined,
      [],
    ]);
  });

  test('a slow read does not undo a save that overtook it, and still brings its other news', async () => {
    const { store, held, nextRequest } = withBook({ title: 'A' });
    const poll = store.query('book');
    const late = await nextRequest();

    store.push({ data: { type: 'authors', id: '5' } });
    Object.assign(held, { title: 'B', authorId: '5' });
    const saved = held.save();
    await (await nextRequest()).respond('', 204);
    await saved;

    await late.respond({
      data: [book('1', { title: 'A' }, { author: to('authors', '4'), editor: to('authors', '4') })],
    });
    await poll;
    expect([held.title, held.authorId, held.editorId]).toEqual(['B', '5', '4']);

    const nextPoll = store.query('book');
    await (await nextRequest()).respond({ data: [book('1', { title: 'C' })] });
    await nextPoll;
    expect(held.title).toBe('C');
  });

  test('a new record takes the place of its twin that a poll brought first', async () => {
    const { store, held, nextRequest } = withBook();
    const author = store.create('author', { name: 'Ann' });
    const run = author.save();
    store.push({
      data: book('1', {}, { author: to('authors', '5'), editor: to('authors', '5') }),
      included: [{ type: 'authors', id: '5' }],
    });

    await (await nextRequest()).respond({ data: { type: 'authors', id: '5' } });
    await run;
    expect([store.peekAll('author'), held.author, held.editor, author.books]).toEqual([
      [author],
      author,
      author,
      [held],
    ]);
  });
});

describe('relationships', () => {
  test('what a view reads is fetched afterwards, once and in one batch; ids, paths and sync links fetch nothing', async () => {
    const { store, requests, nextRequest } = scriptedStore();
    const data = ['5', '6'].map((id) =>
      book(id, {}, { author: to('authors', id), editor: to('authors', '9') }),
    );
    const books = store.push({ data }, 'book');

    autorun(() => books.map((each) => [each.authorId, each.editor, each.getValue('author.biography.id')]));
    await settled();
    expect([requests, books[0]?.author, books[0]?.getValue('author.id')]).toEqual([[], null, '5']);

    let names: unknown[] = [];
    autorun(() => (names = books.map((each) => each.author?.name)));
    const request = await nextRequest();
    expect(request.line).toBe(`GET ${API}/authors?filter[id]=5,6&page[limit]=2`);

    await request.respond({ data: [{ type: 'authors', id: '5', attributes: { name: 'Ann' } }] });
    expect([names, requests]).toEqual([['Ann', undefined], []]);
  });

  test('a type that is refused does not hide that another could not be loaded', async () => {
    const { app, store, nextRequest } = scriptedStore();
    const reportGap = vi.spyOn(app.use(FailureReporter), 'reportGap').mockReturnValue(() => {});
    const data = book('1', {}, { author: to('authors', '5'), prequel: to('books', '9') });
    const [held] = store.push({ data }, 'book') as [Book];
    autorun(() => [held.author?.name, held.prequel?.title]);

    const requests = [await nextRequest(), await nextRequest()];
    await requests[0]?.respond({}, 403);
    await requests[1]?.respond({}, 503);

    expect(reportGap.mock.lastCall?.[0]).toMatchObject({ status: '503' });
  });

  test('a link is followed on the configured host only, page by page', async () => {
    const { store, nextRequest } = scriptedStore();
    const books = {
      data: [{ type: 'books', id: '99' }],
      links: { related: 'https://elsewhere.test/v1/authors/5/books' },
    };
    const [author] = store.push(
      { data: { type: 'authors', id: '5', relationships: { books } } },
      'author',
    ) as [Author];
    const run = author.reloadHasManyTask.perform('books', ['genres'], { page: { limit: 2 } });

    const first = await nextRequest();
    await first.respond({ data: [book('1'), book('2')] });
    expect(author.idsOf('books')).toEqual(['99', '1', '2']);
    const second = await nextRequest();
    await second.respond({ data: [book('3')] });
    await (await nextRequest()).respond({ data: [] });

    expect(second.line).toBe(`GET ${API}/authors/5/books?include=genres&page[limit]=2&page[offset]=2`);
    expect(await run).toEqual(author.books);
    expect([author.idsOf('books'), author.books[2]?.author]).toEqual([['1', '2', '3'], author]);
  });

  test.each([
    ['repeats a row', [['1', '2'], ['2', '3'], []], ['1', '2', '3']],
    [
      'knows no paging',
      [
        ['1', '2'],
        ['1', '2'],
        ['1', '2'],
      ],
      ['1', '2'],
    ],
  ])('a paged reload ends, with each record once, when the server %s', async (_, pages, ids) => {
    const { store, nextRequest } = scriptedStore();
    const [author] = store.push({ data: { type: 'authors', id: '5' } }, 'author') as [Author];

    const run = author.reloadHasManyTask.perform('books', [], { page: { limit: 2 } });
    for (const page of pages) await (await nextRequest()).respond({ data: page.map((id) => book(id)) });

    expect((await run).map(({ id }) => id)).toEqual(ids);
  });

  test('a to-many is dirty by its members but not by their order, and rolls back', async () => {
    const { store } = scriptedStore();
    const books = { data: [book('1'), book('2')] };
    const [author] = store.push(
      { data: { type: 'authors', id: '5', relationships: { books } }, included: books.data },
      'author',
    ) as [Author];

    author.books = author.books.toReversed();
    expect(author.hasDirtyAttributesOrRelationships).toBe(false);
    author.books = author.books.slice(1);
    expect(author.hasDirtyAttributesOrRelationships).toBe(true);

    author.rollback();
    expect([author.books.map(({ id }) => id), author.hasDirtyAttributesOrRelationships]).toEqual([
      ['1', '2'],
      false,
    ]);
  });
});
