import type { Author, Book, ShelfBook } from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { describe, expect, test } from 'vitest';

const ref = (type: string, id: string) => ({ type, id });
const authorWith = (id: string, bookIds: string[]) => ({
  ...ref('authors', id),
  relationships: { books: { data: bookIds.map((bookId) => ref('books', bookId)) } },
});

/** Book 1 belongs to author 4. Author 5 has no books. */
function library() {
  const scripted = scriptedStore();
  const { store, nextRequest } = scripted;
  const [book] = store.push({ data: { ...ref('books', '1'), attributes: { status: 'draft' } } }) as [Book];
  const [former, next] = store.push({ data: [authorWith('4', ['1']), authorWith('5', [])] }) as [
    Author,
    Author,
  ];

  async function save(record: Book, response?: object) {
    const run = record.save();
    const request = await nextRequest();
    await request.respond(response, response ? 200 : 204);
    await run;
  }

  return { ...scripted, book, former, next, save };
}

type Library = ReturnType<typeof library>;

test.each<[string, (held: Library) => PromiseLike<unknown>, unknown]>([
  ['its other side', ({ store }) => store.query('author'), [authorWith('4', ['1']), authorWith('5', [])]],
  ['its own address', ({ book }) => book.reloadRelationship('author'), ref('authors', '4')],
  ["its other side's address", ({ former }) => former.reloadRelationship('books'), [ref('books', '1')]],
  ["its other side's pages", ({ next }) => next.reloadHasManyTask.perform('books'), []],
])('a saved link is not undone by a slow read of %s', async (_, read, data) => {
  const held = library();
  const { book, former, next, save, nextRequest } = held;
  const reading = read(held);
  const slow = await nextRequest();

  book.author = next;
  await save(book);
  await slow.respond({ data });
  await reading;

  expect([former.books, next.books]).toEqual([[], [book]]);
  expect([book.author, book.changedRelationships()]).toEqual([next, []]);
});

test("a record that was just created stays in its owner's list, beside what a slow read adds", async () => {
  const { store, next, save, nextRequest } = library();
  const reading = store.query('author');
  const slow = await nextRequest();

  await save(store.create('book', { author: next }), { data: ref('books', '3') });
  await slow.respond({ data: [authorWith('5', ['2'])] });
  await reading;
  expect(next.idsOf('books')).toEqual(['2', '3']);

  store.push({ data: authorWith('5', ['2']) });
  expect(next.idsOf('books')).toEqual(['2']);
});

test('what the server changed in response to a save is not undone by a slow read', async () => {
  const { store, book, save, nextRequest } = library();
  const reading = store.query('book');
  const slow = await nextRequest();

  book.printedAt = new Date(0);
  await save(book, { data: { ...ref('books', '1'), attributes: { status: 'printed' } } });
  await slow.respond({ data: [{ ...ref('books', '1'), attributes: { status: 'draft', title: 'News' } }] });
  await reading;

  expect(book).toMatchObject({ status: 'printed', title: 'News' });
});

test('what the server has made of a saved value shows, also after a read during the save', async () => {
  const { store, book, nextRequest } = library();
  const tidied = { ...ref('books', '1'), attributes: { title: 'Roads' } };
  book.title = ' roads ';
  const saving = book.save();
  const save = await nextRequest();
  const reading = store.query('book');
  await (await nextRequest()).respond({ data: [tidied] });
  await reading;

  await save.respond({ data: tidied });
  await saving;
  expect(book.title).toBe('Roads');
});

describe('a list that was loaded during a slow save', () => {
  /** The list has the old title. The book's new one is still being saved. */
  async function loadListDuringSave() {
    const held = library();
    const { store, book, nextRequest } = held;
    book.title = 'Oak';
    const saving = book.save();
    const save = await nextRequest();
    const reading = store.query('shelf.list.book');
    const data = [{ ...ref('books', '1'), attributes: { title: 'Elm', 'shelf-mark': 'A' } }];
    await (await nextRequest()).respond({ data });
    const copy = (await reading)[0] as ShelfBook;

    const finishSave = async () => {
      await save.respond(undefined, 204);
      await saving;
    };
    return { ...held, copy, finishSave };
  }

  test('shows the saved value, also if something else was saved there', async () => {
    const { copy, finishSave, nextRequest } = await loadListDuringSave();
    copy.shelfMark = 'B';
    const quick = copy.save();
    await (await nextRequest()).respond(undefined, 204);
    await quick;

    await finishSave();
    expect([copy.title, copy.shelfMark]).toEqual(['Oak', 'B']);
  });

  test.each([
    ['before', true],
    ['after', false],
  ])('keeps what was saved there since, if its response comes %s the slow one', async (_, isQuick) => {
    const { copy, finishSave, nextRequest } = await loadListDuringSave();
    copy.title = 'Pine';
    const second = copy.save();
    const request = await nextRequest();

    if (!isQuick) await finishSave();
    await request.respond(undefined, 204);
    await second;
    if (isQuick) await finishSave();
    expect(copy.title).toBe('Pine');
  });
});

test('a list that was loaded during a slow save shows what that save made the server change', async () => {
  const { store, book, nextRequest } = library();
  book.pageCount = 90;
  const saving = book.save();
  const save = await nextRequest();
  const reading = store.query('shelf.list.book');
  const withTitle = (title: string) => ({ ...ref('books', '1'), attributes: { title } });
  await (await nextRequest()).respond({ data: [withTitle('Oak')] });

  await save.respond({ data: withTitle('Oak, in two parts') });
  await saving;
  expect((await reading)[0]?.title).toBe('Oak, in two parts');
});

test('a list that was requested before a save and loads after it shows the saved values', async () => {
  const { store, book, next, save, nextRequest } = library();
  const reading = store.query('shelf.list.book');
  const slow = await nextRequest();

  Object.assign(book, { title: 'Oak', author: next });
  await save(book);
  const author = { data: ref('authors', '4') };
  await slow.respond({
    data: [
      { ...ref('books', '1'), attributes: { title: 'Elm', 'shelf-mark': 'A' }, relationships: { author } },
    ],
  });
  expect((await reading)[0]).toMatchObject({ title: 'Oak', shelfMark: 'A', authorId: next.id });
});

test("a slow save's response does not undo a link that a newer read has brought", async () => {
  const { book, store, nextRequest } = library();
  const runs = [book.save(), store.query('author')];
  const [save, read] = [await nextRequest(), await nextRequest()];

  await read.respond({ data: [authorWith('4', []), authorWith('6', ['1'])] });
  await save.respond({
    data: { ...ref('books', '1'), relationships: { author: { data: ref('authors', '4') } } },
  });
  await Promise.all(runs);
  expect(book.authorId).toBe('6');
});

test.each([
  ['before', [0, 1]],
  ['after', [1, 0]],
])(
  'everything shows the last of two saves, if the first gets its response %s the other',
  async (_, order) => {
    const { store, book, next, nextRequest } = library();
    const [copy] = store.push({ data: [ref('books', '1')] }, 'shelf.list.book') as [ShelfBook];
    Object.assign(copy, { title: 'Oak', authorId: '6' });
    const saves: PromiseLike<unknown>[] = [copy.save()];
    const requests = [await nextRequest()];
    Object.assign(book, { title: 'Pine', author: next });
    saves.push(book.save());
    requests.push(await nextRequest());

    for (const place of order) {
      await requests[place]?.respond(undefined, 204);
      await saves[place];
    }
    for (const each of [book, copy]) expect(each).toMatchObject({ title: 'Pine', authorId: next.id });
    expect(next.books).toEqual([book]);
  },
);

test("the other side's light copies follow a saved link, although a read has returned it during the save", async () => {
  const { store, book, next, nextRequest } = library();
  const shelf = store.push({ data: [authorWith('4', ['1']), authorWith('5', [])] }, 'shelf.list.author');
  book.author = next;
  const saving = book.save();
  const save = await nextRequest();
  const reading = store.query('book');
  const saved = { ...ref('books', '1'), relationships: { author: { data: ref('authors', '5') } } };
  await (await nextRequest()).respond({ data: [saved] });
  await reading;

  await save.respond(undefined, 204);
  await saving;
  expect(shelf.map((author) => author.idsOf('books'))).toEqual([[], ['1']]);
});

test('a saved value is not undone by the response to a save that was sent just after it', async () => {
  const { book, former, nextRequest } = library();
  book.title = 'Oak';
  const first = book.save();
  const firstRequest = await nextRequest();
  const second = former.save({ include: 'books' });
  const secondRequest = await nextRequest();

  await firstRequest.respond(undefined, 204);
  await first;
  const included = [{ ...ref('books', '1'), attributes: { title: 'Elm' } }];
  await secondRequest.respond({ data: ref('authors', '4'), included });
  await second;
  expect(book.title).toBe('Oak');
});

test('a request that went out after a save may change what the server returned for it', async () => {
  const { store, book, nextRequest } = library();
  const saving = book.save();
  const first = await nextRequest();
  const reading = store.query('book');
  const second = await nextRequest();

  await first.respond({ data: { ...ref('books', '1'), attributes: { sales: { total: 1 } } } });
  await second.respond({ data: [{ ...ref('books', '1'), attributes: { sales: { total: 2 } } }] });
  await Promise.all([saving, reading]);

  expect(book.sales).toEqual({ total: 2 });
});

test('a deleted record does not come back as a light copy that was still on its way', async () => {
  const { store, book, nextRequest } = library();
  const reading = store.query('shelf.list.book');
  const slow = await nextRequest();

  const deleting = book.destroyRecord();
  await (await nextRequest()).respond('', 204);
  await deleting;
  await slow.respond({ data: [ref('books', '1'), ref('books', '2')] });

  expect((await reading).map(({ id }) => id)).toEqual(['2']);
});

test('an older read keeps only the fields and meta keys that a newer one did not bring', async () => {
  const { store, book, nextRequest } = library();
  const reads = [store.query('book'), store.query('book')];
  const [older, newer] = [await nextRequest(), await nextRequest()];
  const response = (attributes: object, meta: object) => ({
    data: [{ ...ref('books', '1'), attributes, meta }],
  });

  // The newer response also counts if it returns the value that the record already had.
  await newer.respond(response({ title: 'New', status: 'draft' }, { rank: 2 }));
  await older.respond(response({ title: 'Old', status: 'printed', 'page-count': 90 }, { rank: 1, votes: 7 }));
  await Promise.all(reads);

  expect([book.title, book.status, book.pageCount, book.meta]).toEqual([
    'New',
    'draft',
    90,
    { rank: 2, votes: 7 },
  ]);
});

test("a relationship's address whose turn comes after a save brings what a colleague has changed since", async () => {
  const { store, book, former, next, save, nextRequest } = library();
  for (let id = 2; id < 10; id++) store.find('book', String(id)).wait(() => undefined);
  const reading = former.reloadRelationship('books');
  const slow = await Promise.all(Array.from({ length: 8 }, nextRequest));

  book.author = next;
  await save(book);
  await slow[0]?.respond({ data: ref('books', '2') });
  await (await nextRequest()).respond({ data: [ref('books', '1')] });
  await reading;

  expect(former.idsOf('books')).toEqual(['1']);
});

test("an older read of a relationship's address does not undo a newer one", async () => {
  const { former, nextRequest } = library();
  const reads = [former.reloadRelationship('books'), former.reloadRelationship('books')];
  const [older, newer] = [await nextRequest(), await nextRequest()];

  await newer.respond({ data: [ref('books', '2')] });
  await older.respond({ data: [ref('books', '1')] });
  await Promise.all(reads);

  expect(former.idsOf('books')).toEqual(['2']);
});

test('a poll that was served during a slow save does not hide what the save made the server change', async () => {
  const { store, book, nextRequest } = library();
  const runs = [book.save(), store.query('book')];
  const [save, poll] = [await nextRequest(), await nextRequest()];

  await poll.respond({ data: [{ ...ref('books', '1'), attributes: { status: 'draft' } }] });
  await save.respond({ data: { ...ref('books', '1'), attributes: { status: 'printed' } } });
  await Promise.all(runs);

  expect(book.status).toBe('printed');
});
