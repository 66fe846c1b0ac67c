import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';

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
  ['the answer', 'books', book({ title: 'Bridges.' }), 'Bridges.'],
  ['what was sent, when the answer is empty', 'books', '', 'Bridges'],
  ['a subtype', 'novels', book({ title: 'Bridges' }, 'novels'), 'Bridges'],
])('a copy follows a save: %s', async (_case, type, answer, title) => {
  const { full, copy, nextRequest } = setUp(type);

  full.title = 'Bridges';
  const save = full.save();
  const request = await nextRequest();
  expect(copy.title).toBe('Roads');

  await request.answer(answer);
  await save;
  expect([copy.title, copy.shelfMark, copy.hasDirtyAttributes]).toEqual([title, 'R-1', false]);
});

test("a copy's save arrives beneath the full record's edits, and a load arrives nowhere else", async () => {
  const { store, full, copy, nextRequest } = setUp();

  full.title = 'Still typing';
  copy.title = 'Bridges';
  const save = copy.save();
  await (await nextRequest()).answer(book({ title: 'Bridges' }));
  await save;
  expect(full.title).toBe('Still typing');

  full.rollback();
  store.push(book({ title: 'Tunnels' }), 'shelf.list.book');
  expect([full.title, full.pageCount]).toEqual(['Bridges', 90]);
});

test('a value that the save did not settle is not handed on, since the copy may know better', async () => {
  const { store, full, copy, nextRequest } = setUp();
  store.push(book({ title: 'Newer' }), 'shelf.list.book');

  full.pageCount = 91;
  const save = full.save();
  await (await nextRequest()).answer(book({ 'page-count': 91 }));
  await save;

  expect(copy.title).toBe('Newer');
});

test.each([
  [204, 0],
  [422, 1],
])('a delete answered with %i leaves %i copies', async (status, count) => {
  const { store, full, nextRequest } = setUp();

  const destroyed = full.destroyRecord().then(undefined, () => {});
  await (await nextRequest()).answer('', status);
  await destroyed;

  expect(store.peekAll('shelf.list.book')).toHaveLength(count);
});
