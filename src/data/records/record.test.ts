import { belongsTo } from '@core/store/fields';
import { singularOf, wireTypeOf } from '@core/store/names';
import { spawn } from '@core/tasks/spawn';
import { resolved } from '@core/tasks/waits';
import type {
  Author,
  Book,
  Genre,
  MarginNote,
  Notable,
  Novel,
  ShelfAuthor,
  ShelfBook,
  ShelfMarginNote,
} from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { expect, expectTypeOf, test, vi } from 'vitest';
import { joinIncludes } from './includes';
import { lightCopy } from './record';

test('declarations type their fields', () => {
  expectTypeOf<Book['title']>().toEqualTypeOf<string | null | undefined>();
  expectTypeOf<Book['status']>().toEqualTypeOf<'draft' | 'printed' | null>();
  expectTypeOf<Book['isLent']>().toEqualTypeOf<boolean>();
  expectTypeOf<Book['printedAt']>().toEqualTypeOf<Date | null | undefined>();
  expectTypeOf<Book['keywords']>().toEqualTypeOf<readonly string[]>();
  expectTypeOf<Book['sales']>().toEqualTypeOf<{ readonly total: number } | null | undefined>();
  expectTypeOf<Novel['author']>().toEqualTypeOf<Author | null>();
  expectTypeOf<Novel['hero']>().toEqualTypeOf<string | null | undefined>();
  expectTypeOf<Book['authorId']>().toEqualTypeOf<string | null>();
  expectTypeOf<ShelfBook['writer']>().toEqualTypeOf<ShelfAuthor | null>();
  expectTypeOf<Book['noteCount']>().toEqualTypeOf<number>();
  expectTypeOf<Author['canDelete']>().toEqualTypeOf<boolean>();
  expectTypeOf<MarginNote['body']>().toEqualTypeOf<string | null>();
  expectTypeOf<MarginNote['subject']>().toEqualTypeOf<Notable | null>();
  expectTypeOf<MarginNote['subjectModelName']>().toEqualTypeOf<string | null>();
  expectTypeOf<ShelfBook['author']>().toEqualTypeOf<ShelfAuthor | null>();
  expectTypeOf<ShelfBook['genres']>().toEqualTypeOf<readonly Genre[]>();
  expectTypeOf<ShelfMarginNote['subject']>().toEqualTypeOf<ShelfBook | ShelfAuthor | null>();
  expectTypeOf<ShelfBook>().not.toHaveProperty('pageCount');
  expectTypeOf<Book>().not.toHaveProperty('authorModelName');

  // @ts-expect-error -- a misspelt target
  belongsTo('auther');
  // @ts-expect-error -- a field that the full type lacks
  lightCopy('shelf.list', 'genre', ['colour']);
});

test('subtypes and members of an abstract type get its fields and getters, and are listed under it', () => {
  const { store } = scriptedStore();
  const novel = store.create('novel', { title: 'Gravel', hero: 'Ann' });
  const note = store.create('margin-note', { subject: novel });

  expect(novel.marginNotes).toEqual([note]);
  expect(novel.noteCount).toBe(1);
  expect([store.peekAll('book'), store.peekAll('notable'), store.peekAll('almanac')]).toEqual([
    [novel],
    [novel],
    [],
  ]);
  expect(note.subject?.isA('novel') && note.subject.hero).toBe('Ann');
  expect([...store.catalog.schema('shelf.list.book').fields.keys()]).toEqual([
    'title',
    'author',
    'genres',
    'shelfMark',
  ]);
});

test('a second name reads and writes the same field, also in a light copy that picks it', () => {
  const { store } = scriptedStore();
  const [ann, ben] = [store.create('author'), store.create('author')];
  const book = store.create('book', { isOut: true, writer: ann });
  expect([book.isLent, book.author, ann.books]).toEqual([true, ann, [book]]);

  book.author = ben;
  expect(book.writer).toBe(ben);

  const copy = store.create('shelf.list.book');
  copy.writerId = '7';
  expect(copy.authorId).toBe('7');
});

test('each record has its own defaults, and client-only values are no edits', () => {
  const { store } = scriptedStore();
  const [first, second] = store.push(
    {
      data: [
        { type: 'books', id: '1' },
        { type: 'books', id: '2', attributes: { status: null, 'is-lent': null } },
      ],
    },
    'book',
  ) as [Book, Book];

  expect(first.keywords).toBe(first.keywords);
  expect(first.keywords).not.toBe(second.keywords);
  expect([first.title, first.status, second.status, second.isLent]).toEqual([
    undefined,
    'draft',
    null,
    false,
  ]);

  first.isOpen = true;
  expect(first.hasDirtyAttributes).toBe(false);
  first.rollback();
  expect(first.isOpen).toBe(true);
});

test('a task that takes a list which was never loaded for an empty one is complained of', async () => {
  const { store } = scriptedStore();
  const [book] = store.push({ data: [{ type: 'books', id: '1' }] }, 'book') as [Book];
  const raise = vi.spyOn(globalThis, 'queueMicrotask').mockReturnValue();
  const complaintsAfter = async (read: () => readonly unknown[]) => {
    raise.mockClear();
    await spawn(book, () => resolved(read()));
    return raise.mock.calls.map(([complain]) => complain);
  };

  for (const read of [() => book.genres, () => book.idsOf('genres')])
    expect((await complaintsAfter(read))[0]).toThrow('book 1 came without its genres');
  expect(await complaintsAfter(() => book.peek('genres'))).toEqual([]);

  store.push({ data: { type: 'books', id: '1', relationships: { genres: { data: [] } } } }, 'book');
  expect(await complaintsAfter(() => book.genres)).toEqual([]);
});

test.each([
  ['job-site', 'job-sites'],
  ['equipment', 'equipments'],
  ['cost-index', 'cost-indexes'],
  ['project-margin-matrix', 'project-margin-matrices'],
  ['trucker-search-criteria', 'trucker-search-criteria'],
  ['driver-day', 'driver-days'],
  ['shift-summary', 'shift-summaries'],
  ['billing-currency', 'billing-currencys'],
  ['time-cards-paid', 'time-cards-paid'],
  ['invoice-batch', 'invoice-batches'],
  ['time-card-status', 'time-card-statuses'],
  ['batch-process', 'batch-processes'],
  ['material-purchase-order-release', 'material-purchase-order-releases'],
])('%s travels as %s', (name, wireType) => {
  expect([wireTypeOf(`a.folder.${name}`), wireTypeOf(wireType), singularOf(wireType)]).toEqual([
    wireType,
    wireType,
    name,
  ]);
});

test('include trees are joined depth first', () => {
  expect(joinIncludes([{ a: ['b', { c: ['d'] }] }, 'e'])).toBe('a,a.b,a.c,a.c.d,e');
});
