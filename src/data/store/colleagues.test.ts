// A colleague changes a book that is being edited, or that an open form shows.
import { enteredIn } from '@core/tasks/run';
import { Book } from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { assert, expect, test } from 'vitest';
import { type SaveOptions, saveValues } from '../persistence/save-values';
import type { WireResource } from '../server/document';

const bookData = (attributes: Record<string, unknown>, author?: string): WireResource => ({
  type: 'books',
  id: '1',
  attributes,
  ...(author && { relationships: { author: { data: { type: 'authors', id: author } } } }),
});

const FORM = {};

function openBook() {
  const server = scriptedStore(undefined, { readsBeforeSaves: true });
  const { store, nextRequest } = server;
  const [book] = store.push({ data: [bookData({ title: 'Roads', 'page-count': 7 }, '5')] }, 'book');
  if (!(book instanceof Book)) throw new Error('No book');

  store.push({ data: { type: 'authors', id: '6', attributes: { name: 'Fern' } } });
  store.showIn(FORM);
  const submit = (values: Partial<Book>, options?: SaveOptions) =>
    enteredIn(FORM, () => saveValues(book, values, options)).then(() => 'saved', String);

  /** Responds to the next request, and returns what it sent. */
  async function serve(data: object, status?: number): Promise<unknown> {
    const request = await nextRequest();
    await request.respond(status ? { errors: [{ detail: 'No' }] } : { data }, status);
    return request.body ?? request.line.slice(0, 3);
  }

  return { ...server, book, submit, serve, learn: (data: WireResource) => void store.push({ data }) };
}

test('what was changed in a form goes out, and leaves the rest as a colleague has it', async () => {
  const { submit, serve, learn } = openBook();
  learn(bookData({ title: 'Bridges' }, '6'));

  const saved = submit({ pageCount: 8 });
  expect(await serve(bookData({}))).toBe('GET');
  expect(await serve(bookData({}))).toEqual({ data: bookData({ 'page-count': 8 }) });
  expect(await saved).toBe('saved');
});

test.each([
  [
    { title: 'Tunnels' },
    bookData({ title: 'Bridges' }),
    'title - Somebody else has changed this meanwhile. It now reads:\n“Bridges”',
  ],
  [{ pageCount: 9 }, bookData({ 'page-count': 12 }), '“12”'],
  [{ pageCount: 9 }, bookData({ 'page-count': 1207.5 }), '“1,207.5”'],
  [{ authorId: '7' }, bookData({}, '6'), '“Fern”'],
])('%o replaces a colleague’s value only once the user knows of it', async (values, theirs, message) => {
  const { submit, serve } = openBook();

  const refused = submit(values);
  expect(await serve(theirs)).toBe('GET');
  expect(await refused).toContain(message);

  const saved = submit(values);
  expect(await serve(theirs)).toBe('GET');
  expect(await serve(theirs)).toHaveProperty('data.id', '1');
  expect(await saved).toBe('saved');
});

test('what the record seems to have already is sent, but not over what a colleague has made of it unseen', async () => {
  const { book, serve } = openBook();
  const press = () => saveValues(book, { title: 'Roads', authorId: '5' }).then(() => 'saved', String);

  const refused = press();
  expect(await serve(bookData({ title: 'Bridges' }, '6'))).toBe('GET');
  expect(await refused).toMatch(/“Bridges”[^]*“Fern”/);

  const saved = press();
  expect(await serve(bookData({ title: 'Bridges' }, '6'))).toBe('GET');
  expect(await serve(bookData({}))).toEqual({ data: bookData({ title: 'Roads' }, '5') });
  expect(await saved).toBe('saved');
});

test.each(['Tunnels', 'Roads'])(
  'a save that arrived without a response is no colleague’s change when its user now chooses %s',
  async (title) => {
    const { submit, serve, nextRequest } = openBook();

    const lost = submit({ title: 'Bridges' });
    await serve(bookData({ title: 'Roads' }));
    await (await nextRequest()).drop();
    await (await nextRequest()).drop();
    expect(await lost).toContain('could not be reached');

    const saved = submit({ title });
    expect(await serve(bookData({ title: 'Bridges' }))).toBe('GET');
    expect(await serve(bookData({}))).toEqual({ data: bookData({ title }) });
    expect(await saved).toBe('saved');
  },
);

test.each([
  ['is put back once the server has none', null, '5', null],
  ['is chosen again once the server has them', '6', '6', '5'],
])(
  'an author who %s is sent, also while links of another record are being saved',
  async (_, first, second, theirs) => {
    const { store, book, serve, learn, nextRequest } = openBook();
    const writtenBy = (id: string | null) => ({
      ...bookData({}),
      relationships: { author: { data: id ? { type: 'authors', id } : null } },
    });
    const fern = store.peek('author', '6');
    assert(fern);
    fern.biographyId = '1';
    const other = fern.save();
    const slow = await nextRequest();

    book.authorId = first;
    learn(writtenBy(first));
    book.authorId = second;
    learn(writtenBy(theirs));

    const saved = book.save();
    expect(await serve(writtenBy(theirs))).toBe('GET');
    expect(await serve(bookData({}))).toEqual({ data: { ...writtenBy(second), attributes: undefined } });
    await saved;
    await slow.respond({ data: { type: 'authors', id: '6' } });
    await other;
  },
);

test('what is put back while its change is being saved goes out with the next save', async () => {
  const { book, serve, nextRequest } = openBook();
  const [before, after] = [bookData({ title: 'Roads' }, '5'), bookData({ title: 'Bridges' }, '6')];

  Object.assign(book, { title: 'Bridges', authorId: '6' });
  const first = book.save();
  expect(await serve(before)).toBe('GET');
  const slow = await nextRequest();
  Object.assign(book, { title: 'Roads', authorId: '5' });
  await slow.respond({ data: after });
  await first;

  const second = book.save();
  expect(await serve(after)).toBe('GET');
  expect(await serve(before)).toEqual({ data: before });
  await second;
});

test('a refused change that the server seemed to have for a moment is sent again', async () => {
  const { book, serve, learn, nextRequest } = openBook();
  book.title = 'Bridges';

  const refused = book.save().then(undefined, String);
  expect(await serve(bookData({ title: 'Bridges' }))).toBe('GET');
  const slow = await nextRequest();
  learn(bookData({ title: 'Roads' }));
  await slow.respond({ errors: [{ detail: 'No' }] }, 422);
  expect(await refused).toContain('No');

  const saved = book.save();
  expect(await serve(bookData({ title: 'Roads' }))).toBe('GET');
  expect(await serve(bookData({}))).toEqual({ data: bookData({ title: 'Bridges' }) });
  await saved;
});

test('a title that is put back once the server has the new one is sent, also while the book is being saved', async () => {
  const { book, submit, serve, learn, nextRequest } = openBook();
  const other = submit({ pageCount: 8 });
  expect(await serve(bookData({}))).toBe('GET');
  const slow = await nextRequest();

  book.title = 'Bridges';
  learn(bookData({ title: 'Bridges' }));
  book.title = 'Roads';
  await slow.respond({ data: bookData({}) });
  expect(await other).toBe('saved');

  const saved = book.save();
  expect(await serve(bookData({}))).toBe('GET');
  expect(await serve(bookData({}))).toEqual({ data: bookData({ title: 'Roads' }) });
  await saved;
});

test.each<[string, Partial<Book>, SaveOptions | undefined, readonly unknown[]]>([
  ['a drag overrules others unasked', { title: 'Tunnels' }, { overrulesOthers: true }, []],
  ['nothing was changed', {}, undefined, []],
  ['a server keeps the book from this user', { title: 'Tunnels' }, undefined, ['GET']],
])('a save goes out as it is when %s', async (_, values, options, reads) => {
  const { submit, serve } = openBook();
  const saved = submit(values, options);

  for (const read of reads) expect(await serve({}, 403)).toBe(read);
  expect(await serve(bookData({}))).toHaveProperty('data.id', '1');
  expect(await saved).toBe('saved');
});

test('a list is saved with what a colleague has added since the form was opened, and without what was taken out again after a lost response', async () => {
  const { store, submit, serve, learn, nextRequest } = openBook();
  const genres = (...ids: string[]) => ({
    ...bookData({}),
    relationships: { genres: { data: ids.map((id) => ({ type: 'genres', id })) } },
  });
  store.push({ data: ['1', '2', '3', '4'].map((id) => ({ type: 'genres', id })) });
  learn(genres('1', '4'));
  store.showIn(FORM);
  const [first, second, , fourth] = store.peekAll('genre');
  assert(first && second && fourth);
  learn(genres('1', '3'));

  const lost = submit({ genres: [first, second, fourth] });
  expect(await serve(genres('1', '3'))).toBe('GET');
  const request = await nextRequest();
  expect(request.body).toHaveProperty('data.relationships', genres('1', '2', '3').relationships);
  await request.drop();
  await (await nextRequest()).drop();
  expect(await lost).toContain('could not be reached');

  const saved = submit({ genres: [first, fourth] });
  expect(await serve(genres('1', '2', '3'))).toBe('GET');
  expect(await serve(genres('1', '3'))).toHaveProperty('data.relationships', genres('1', '3').relationships);
  expect(await saved).toBe('saved');
});
