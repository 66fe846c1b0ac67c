import { lightCopies } from '@data/records/record';
import { scriptedStore } from '@testing/scripted-store';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';

declare module '@core/store/record-types' {
  interface RecordTypes {
    'cart.book': InstanceType<(typeof CartCopies)['book']>;
    'cart.genre': InstanceType<(typeof CartCopies)['genre']>;
  }
}

const CartCopies = lightCopies('cart', { book: ['genres'], genre: ['name'] });

const book = (attributes: object, type = 'books') => ({
  data: { type, id: '1', attributes: { ...attributes } },
});

function setUp(type = 'books') {
  const scripted = scriptedStore();
  const [full] = scripted.store.push(book({ title: 'Roads', 'page-count': 90 }, type), 'book');
  const [copy] = scripted.store.push(book({ title: 'Roads', 'shelf-mark': 'R-1' }, type), 'shelf.list.book');
  if (!full || !copy) throw new Error('The book was not stored');

  return { ...scripted, full, copy };
}

test.each([
  ['the response', 'books', book({ title: 'Bridges.' }), 'Bridges.'],
  ['what was sent, when the response is empty', 'books', '', 'Bridges'],
  ['a subtype', 'novels', book({ title: 'Bridges' }, 'novels'), 'Bridges'],
])('a copy follows a save: %s', async (_case, type, response, title) => {
  const { full, copy, nextRequest } = setUp(type);

  full.title = 'Bridges';
  const save = full.save();
  const request = await nextRequest();
  expect(copy.title).toBe('Roads');

  await request.respond(response);
  await save;
  expect(copy.title).toEqual(title);
  expect(copy.shelfMark).toBe('R-1');
  expect(copy.hasDirtyAttributes).toBe(false);
});

test("a copy's save arrives beneath the full record's edits, and a load arrives nowhere else", async () => {
  const { store, full, copy, nextRequest } = setUp();

  full.title = 'Still typing';
  copy.title = 'Bridges';
  const save = copy.save();
  await (await nextRequest()).respond(book({ title: 'Bridges' }));
  await save;
  expect(full.title).toBe('Still typing');

  full.rollback();
  store.push(book({ title: 'Tunnels' }), 'shelf.list.book');
  expect(full.title).toBe('Bridges');
  expect(full.pageCount).toBe(90);
});

test('a value that the save did not settle is not handed on, since the copy may know better', async () => {
  const { store, full, copy, nextRequest } = setUp();
  store.push(book({ title: 'Newer' }), 'shelf.list.book');

  full.pageCount = 91;
  const save = full.save();
  await (await nextRequest()).respond(book({ 'page-count': 91 }));
  await save;

  expect(copy.title).toBe('Newer');
});

test.each([
  [204, 0],
  [404, 0],
  [410, 0],
  [422, 1],
])('a delete that gets %i leaves %i copies', async (status, count) => {
  const { store, full, nextRequest } = setUp();

  const isDestroyed = full.destroyRecord().then(
    () => true,
    () => false,
  );
  await (await nextRequest()).respond('', status);

  expect(await isDestroyed).toBe(count === 0);
  expect(store.peekAll('shelf.list.book')).toHaveLength(count);
});

/** Book 1 belongs to author 4. The light copies of authors 4 and 5 list their books. */
function setUpAuthors() {
  const held = setUp();
  const author = (id: string, bookIds: string[]) => ({
    type: 'authors',
    id,
    relationships: { books: { data: bookIds.map((bookId) => ({ type: 'books', id: bookId })) } },
  });
  const data = [author('4', ['1']), author('5', [])];
  held.store.push({ data }, 'author');
  const authors = held.store.push({ data }, 'shelf.list.author');

  async function save(record: typeof held.full, response: unknown = '') {
    const saving = record.save();
    await (await held.nextRequest()).respond(response);
    await saving;
  }

  return { ...held, save, booksOfCopies: () => authors.map((each) => each.idsOf('books')) };
}

test('a saved link reaches the copies on both of its sides, and a slow read of them does not undo it', async () => {
  const { store, full, copy, save, booksOfCopies, nextRequest } = setUpAuthors();
  const reading = store.query('shelf.list.book');
  const slow = await nextRequest();

  full.authorId = '5';
  await save(full);
  const relationships = { author: { data: { type: 'authors', id: '4' } } };
  await slow.respond({ data: [{ type: 'books', id: '1', relationships }] });
  await reading;

  expect([copy.author?.modelName, copy.authorId, booksOfCopies()]).toEqual([
    'shelf.list.author',
    '5',
    [[], ['1']],
  ]);
  expect(copy.changedRelationships()).toEqual([]);
});

test("a new record joins the lists of its owner's copies, and is fetched for the view that shows one", async () => {
  const { store, save, booksOfCopies, nextRequest } = setUpAuthors();

  await save(store.create('book', { authorId: '4' }), { data: { type: 'books', id: '2' } });
  expect(booksOfCopies()).toEqual([['1', '2'], []]);

  const stop = autorun(() => store.peek('shelf.list.author', '4')?.books);
  expect((await nextRequest()).line).toContain('/v1/books/2?fields[books]=');
  stop();
});

test.each([
  ['takes what the save has returned', { name: 'Maps' }, 'Maps'],
  ['waits to be fetched, if the save has not returned its values', {}, undefined],
])("a copy that is new to its owner's list %s", async (_case, attributes, name) => {
  const { store, full, nextRequest } = setUp();
  store.catalog.register(Object.values(CartCopies));
  const [genre] = store.push({ data: { type: 'genres', id: '7', attributes: { name: 'Old' } } }, 'genre');
  const emptyList = { type: 'books', id: '1', relationships: { genres: { data: [] } } };
  const [owner] = store.push({ data: emptyList }, 'cart.book');
  if (!genre) throw new Error('The genre was not stored');

  genre.books = [full];
  const save = genre.save();
  await (await nextRequest()).respond({ data: { type: 'genres', id: '7', attributes } });
  await save;

  expect(owner?.idsOf('genres')).toEqual(['7']);
  expect(store.peek('cart.genre', '7')?.name).toBe(name);
});
