import { settled } from '@core/tasks/waits';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { saveValues } from './save-values';

const VALUES = { title: 'Tar', authorId: '7', printedAt: new Date('2030-05-14T12:00Z') };
const QUESTION =
  'GET books?filter[author]=7&filter[printed-at-min]=2030-05-14T12:00:00.000Z&filter[printed-at-max]=2030-05-14T12:00:00.000Z&page[limit]=100&page[offset]=0';

const row = (id: string, title = 'Tar', attributes = {}) => ({
  type: 'books',
  id,
  attributes: { title, 'printed-at': '2030-05-14T07:00:00-05:00', ...attributes },
  relationships: { author: { data: { type: 'authors', id: '7' } } },
});

function setUp() {
  const { store, nextRequest } = scriptedStore();

  /** Responds to the next request, and returns it without its host. */
  async function exchange(response: unknown, status?: number) {
    const request = await nextRequest();
    await (response === 'lost' ? request.drop() : request.respond(response, status));
    return request.line.replace('https://server.test/v1/', '');
  }

  return { store, nextRequest, exchange, create: () => saveValues(store.create('book'), VALUES) };
}

test('a create that was carried out without its response is found by the next one, although its record was dropped', async () => {
  const { store, exchange, create } = setUp();
  store.push({ data: [row('1')] }, 'book');

  const first = settled(create());
  expect(await exchange('lost')).toBe('POST books');
  expect(await first).toHaveProperty(
    'error.errors.0',
    expect.not.objectContaining({ code: 'perhaps-saved' }),
  );

  const second = create();
  const old = row('2', 'Tar', { 'created-at': '2001-01-01T00:00:00Z' });
  expect(await exchange({ data: [row('1'), old, row('3', 'Feathers'), row('4')] })).toBe(QUESTION);
  expect(await exchange({ data: row('4') })).toBe('GET books/4');
  expect([(await second).id, store.peekAll('book').length]).toEqual(['4', 2]);

  // Another one like it is another one.
  const third = create();
  expect(await exchange({ data: row('5') }, 201)).toBe('POST books');
  expect((await third).id).toBe('5');
});

test('what was corrected before the next try is sent to the one that was found', async () => {
  const { store, nextRequest, exchange } = setUp();
  const book = store.create('book', VALUES);

  const first = settled(book.save());
  await exchange('lost');
  await first;

  book.title = 'Feathers';
  const second = book.save();
  await exchange({ data: [row('4')] });
  const request = await nextRequest();
  expect([request.init.method, request.body]).toEqual([
    'PATCH',
    { data: { type: 'books', id: '4', attributes: { title: 'Feathers' } } },
  ]);
  await request.respond({ data: row('4', 'Feathers') });
  expect(await second).toMatchObject({ id: '4', title: 'Feathers', hasDirtyAttributes: false });
});

/** Saves a book again and again, each time with another title. The server's responses to each try come first. */
async function correctOften(tries: readonly (readonly [title: string, ...responses: unknown[]])[]) {
  const { store, nextRequest } = setUp();
  const book = store.create('book', VALUES);
  const lines: unknown[] = [];

  for (const [title, ...responses] of tries) {
    book.title = title;
    const save = settled(book.save());
    for (const response of responses) {
      const { init, line, body, ...request } = await nextRequest();
      const asked = line.startsWith(`GET https://server.test/v1/${QUESTION.slice(4)}`);
      lines.push(asked ? 'search' : [init.method, (body as Sent | undefined)?.data.attributes.title]);
      await (response === 'lost' ? request.drop() : request.respond(response));
    }
    await save;
  }

  return { lines, id: book.id };
}

interface Sent {
  data: { attributes: { title?: string } };
}

const NONE = { data: [] };
const REFUSED = { errors: [{ detail: 'No' }] };

test.each([
  [
    'a second try that gets lost too is looked for by its own values',
    [
      ['Tar', 'lost'],
      ['Feathers', NONE, 'lost'],
      ['Feathers', { data: [row('4', 'Feathers')] }, { data: row('4', 'Feathers') }],
    ],
    [['POST', 'Tar'], 'search', ['POST', 'Feathers'], 'search', ['GET', undefined]],
  ],
  [
    'a correction that gets lost is sent to the same one, with all that may be there of it',
    [
      ['Tar', 'lost'],
      ['Feathers', { data: [row('4')] }, 'lost'],
      ['Tar', { data: row('4') }],
    ],
    [['POST', 'Tar'], 'search', ['PATCH', 'Feathers'], ['PATCH', 'Tar']],
  ],
] as const)('%s', async (_, tries, lines) => {
  expect(await correctOften(tries)).toEqual({ lines, id: '4' });
});

test('one that was found, and then deleted by a colleague, is created anew', async () => {
  const { exchange, create } = setUp();

  const failing = settled(create());
  await exchange('lost');
  await failing;

  const last = create();
  await exchange({ data: [row('4')] });
  await exchange(REFUSED, 404);
  expect(await exchange({ data: row('5') }, 201)).toBe('POST books');
  expect((await last).id).toBe('5');
});

test('of two equal ones that got lost each finds its own, and one that is not there is created', async () => {
  const { exchange, create } = setUp();

  const lost = [settled(create()), settled(create()), settled(create())];
  for (const _ of lost) await exchange('lost');
  await Promise.all(lost);

  const again = [create(), create(), create()];
  for (const _ of lost) await exchange({ data: [row('4'), row('5')] });
  const lines = [
    await exchange({ data: row('4') }),
    await exchange({ data: row('5') }),
    await exchange({ data: row('6') }, 201),
  ];

  expect(lines).toEqual(['GET books/4', 'GET books/5', 'POST books']);
  expect((await Promise.all(again)).map(({ id }) => id)).toEqual(['4', '5', '6']);
});

test('a type that does not say by what it is known is looked for at its parent, by all that was sent', async () => {
  const { store, exchange } = setUp();
  const [book] = store.push({ data: [row('1')] }, 'book');
  const create = () =>
    saveValues(store.create('margin-note', { subject: book, driverDayId: '7' }), { body: 'Ah' });
  const note = (id: string, body: string, day: string) => ({
    type: 'margin-notes',
    id,
    attributes: { body },
    relationships: { 'trucker-shift-set': { data: { type: 'authors', id: day } } },
  });

  const first = settled(create());
  await exchange('lost');
  await first;

  const second = create();
  const notes = [note('7', 'Oh', '7'), note('8', 'Ah', '6'), note('9', 'Ah', '7')];
  expect(await exchange({ data: notes })).toBe(
    'GET books/1/margin-notes?include=trucker-shift-set&page[limit]=100&page[offset]=0',
  );
  await exchange({ data: notes[2] });
  expect((await second).id).toBe('9');
});

test('what nothing identifies may have been saved, and is sent again only by the user', async () => {
  const { store, exchange } = setUp();
  const create = () => saveValues(store.create('genre'), { name: 'Sagas' });

  const first = settled(create());
  await exchange('lost');
  expect(await first).toHaveProperty('error.errors.0.code', 'perhaps-saved');

  const second = create();
  expect(await exchange({ data: { type: 'genres', id: '1' } }, 201)).toBe('POST genres');
  await second;
});

test('without a parent that lists it, a record is looked for by its first link, as far as the server knows that filter', async () => {
  const { store, exchange } = setUp();
  const create = () => saveValues(store.create('postcard'), { text: 'Hello', authorId: '7' });
  const card = (id: string, authorId: string) => ({
    type: 'postcards',
    id,
    attributes: { text: 'Hello' },
    relationships: { author: { data: { type: 'authors', id: authorId } } },
  });
  const QUESTION_OF_LINK = 'GET postcards?filter[author]=7&include=author&page[limit]=100&page[offset]=0';

  const first = settled(create());
  await exchange('lost');
  expect(await first).toHaveProperty('error.errors.0.code', 'perhaps-saved');

  // This server passes over the filter.
  const second = create();
  expect(await exchange({ data: [card('1', '8'), card('2', '7')] })).toBe(QUESTION_OF_LINK);
  expect(await exchange({ data: card('2', '7') })).toBe('GET postcards/2');
  expect((await second).id).toBe('2');

  const third = settled(create());
  await exchange('lost');
  await third;
  const fourth = create();
  await exchange(REFUSED, 400);
  expect(await exchange({ data: card('3', '7') }, 201)).toBe('POST postcards');
  await fourth;
});

test('what only works something out is said to be neither saved nor lost', async () => {
  const { store, exchange } = setUp();

  const forecast = settled(saveValues(store.create('sales-forecast')));
  await exchange('lost');
  expect(await forecast).not.toHaveProperty('error.errors.0.code');
});

test.each([
  [422, 'POST books'],
  [401, 'POST books'],
  [502, QUESTION],
])('after a create that got %i the next request is %s', async (status, line) => {
  const { exchange, create } = setUp();

  const first = settled(create());
  await exchange({ errors: [{ detail: 'No' }] }, status);
  await first;

  const second = settled(create());
  expect(await exchange({ errors: [{ detail: 'No' }] }, 401)).toBe(line);
  await second;
});
