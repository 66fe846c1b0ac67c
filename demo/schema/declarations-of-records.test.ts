import { RecordCatalog } from '@core/store/record-catalog';
import * as sampleRecords from '@testing/sample-records';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';
import { buildCompany } from '../engine/company';
import { seed } from '../engine/seed';
import { declarationsOfRecords } from './declarations-of-records';

const library = seed('library', [], ({ db }) => {
  db.add('users', { 'email-address': 'admin@example.com' });

  const author = db.add('authors', { name: 'Ursula' });
  db.add('books', { title: 'Essays', author, 'shelf-mark': 'A1' });
  db.add('novels', { title: 'Tombs', author, protagonist: 'Tenar' });
  db.add('margin-notes', { body: 'Lovely', subject: 'Novel|2', 'trucker-shift-set': author });
});

const company = buildCompany(
  [
    { type: 'users', attributes: ['email-address'] },
    ...declarationsOfRecords(new RecordCatalog(Object.values(sampleRecords))),
  ],
  [library],
);

async function start() {
  const services = await startServices({ company });
  services.store.catalog.register(Object.values(sampleRecords));
  return services;
}

it('serves subtypes, renamed keys, defaults and polymorphic inverses as the records declare them', async () => {
  const { store } = await start();
  const [essays, tombs] = await store.query('book', { include: 'margin-notes', filter: { author: '1' } });

  expect(essays?.status).toBe('draft');
  expect(essays?.isLent).toBe(false);
  expect(essays?.pageCount).toBeNull();
  expect(tombs?.isA('novel') && tombs.hero).toBe('Tenar');
  expect(tombs?.marginNotes.map((note) => [note.body, note.driverDayId])).toEqual([['Lovely', '1']]);

  const author = await store.find('author', '1');
  expect((await author.load('books')).map((book) => book.title)).toEqual(['Essays', 'Tombs']);
});

it("serves a light copy's own fields and its field sets", async () => {
  const { store } = await start();

  const book = await store.find('shelf.list.book', '1', { include: 'author' });
  expect([book.shelfMark, book.byline]).toEqual(['A1', 'U']);

  const [note] = await store.query('shelf.list.margin-note', { include: 'subject.author' });
  expect([note?.driverDayId, note?.subjectId]).toEqual(['1', '2']);
});

it('takes what the store saves', async () => {
  const { store, demo } = await start();

  const novel = store.create('novel', { title: 'Shore', hero: 'Ged', authorId: '1' });
  await novel.save();
  novel.title = 'The Farthest Shore';
  await novel.save();

  const row = demo.db.get('books', novel.id);
  expect([row.handle, row.text('title'), row.text('protagonist')]).toEqual([
    'novels/3',
    'The Farthest Shore',
    'Ged',
  ]);
  expect(demo.db.get('authors', 1).many('books')).toContain(row);
});
