import { spawn } from '@core/tasks/spawn';
import { failuresOf, settled } from '@core/tasks/waits';
import { flashTexts } from '@testing/flash-texts';
import { freezeTime } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { NewRecordSender } from './new-record-sender';
import { saveValues } from './save-values';
import { Tries } from './tries';

const VALUES = { title: 'Tar', authorId: '7', printedAt: new Date('2030-05-14T12:00Z') };
const QUESTION = 'GET books?filter[author]=7&include=author&sort=-id&page[limit]=100';
const REFUSED = { errors: [{ detail: 'No' }] };

const row = (id: string, title = 'Tar', attributes = {}, makerId?: string) => ({
  type: 'books',
  id,
  attributes: { title, 'printed-at': '2030-05-14T07:00:00-05:00', ...attributes },
  relationships: {
    author: { data: { type: 'authors', id: '7' } },
    'created-by': { data: makerId ? { type: 'users', id: makerId } : null },
  },
});

function setUp() {
  const { app, store, nextRequest } = scriptedStore();
  app.use(NewRecordSender).userId = '2';

  /** Responds to the next request, and returns it without its host. */
  async function exchange(response: unknown, status?: number) {
    const request = await nextRequest();
    await (response === 'lost' ? request.drop() : request.respond(response, status));
    return request.line.replace('https://server.test/v1/', '');
  }

  /** Returns a function that submits one form. Each call creates a new book with the same values. */
  function openForm() {
    const tries = new Tries();
    return () => tries.run(() => saveValues(store.create('book'), VALUES));
  }

  return { app, store, nextRequest, exchange, openForm };
}

test('a create that was carried out without its response is found by the next try of its form', async () => {
  const { store, exchange, openForm } = setUp();
  store.push({ data: [row('1')] }, 'book');
  const submit = openForm();

  const first = settled(submit());
  expect(await exchange('lost')).toBe('POST books');
  expect(await first).toHaveProperty(
    'error.errors.0',
    expect.not.objectContaining({ code: 'perhaps-saved' }),
  );

  const second = submit();
  const old = row('2', 'Tar', { 'created-at': '2001-01-01T00:00:00Z' });
  const others = [row('6', 'Tar', {}, '3'), row('5', 'Feathers'), row('1'), old];
  expect(await exchange({ data: [...others, row('4', 'Tar', {}, '2')] })).toBe(QUESTION);
  expect(await exchange({ data: row('4') })).toBe('GET books/4');
  expect([(await second).id, store.peekAll('book').length]).toEqual(['4', 2]);

  // The form was saved, so the next submit creates a second book.
  const third = submit();
  expect(await exchange({ data: row('7') }, 201)).toBe('POST books');
  expect((await third).id).toBe('7');
});

test('an equal record of another form, or of none, is another one', async () => {
  const { store, exchange, openForm } = setUp();
  const first = settled(openForm()());
  await exchange('lost');
  await first;

  const second = settled(openForm()());
  expect(await exchange(REFUSED, 422)).toBe('POST books');
  await second;

  const third = settled(saveValues(store.create('book'), VALUES));
  expect(await exchange('lost')).toBe('POST books');
  expect(await exchange({ data: [] })).toBe(QUESTION);
  expect(await third).toHaveProperty('error.errors.0.code', 'perhaps-saved');
});

test('without a form, a create that was carried out without its response is found at once', async () => {
  const { store, exchange } = setUp();
  const press = () => saveValues(store.create('book'), VALUES);

  const first = press();
  await exchange('lost');
  expect(await exchange({ data: [row('4')] })).toBe(QUESTION);
  expect(await exchange({ data: row('4') })).toBe('GET books/4');
  expect((await first).id).toBe('4');

  // Another press means another book.
  const second = press();
  expect(await exchange({ data: row('5') }, 201)).toBe('POST books');
  expect((await second).id).toBe('5');
});

test('without a form, a lost create does not take the record of an equal one that is still being created', async () => {
  const { store, nextRequest, exchange } = setUp();
  const [first, second] = [1, 2].map(() => settled(saveValues(store.create('book'), VALUES)));

  const slow = await nextRequest();
  await exchange('lost');
  await expect(nextRequest()).rejects.toThrow('No request');
  await slow.respond({ data: row('4') }, 201);
  expect(await exchange({ data: [row('4')] })).toBe(QUESTION);

  expect(await first).toHaveProperty('value.id', '4');
  expect(await second).toHaveProperty('error.errors.0.code', 'perhaps-saved');
});

test('without a form, a stuck network delays the error by ten more seconds, and not by another minute', async () => {
  freezeTime();
  const { store } = setUp();
  const press = saveValues(store.create('book'), VALUES);
  press.wait(() => undefined);

  await vi.advanceTimersByTimeAsync(70_000);
  expect(press.error).toHaveProperty('errors.0.code', 'perhaps-saved');
});

test('what was corrected before the next try is sent to the one that was found', async () => {
  const { store, nextRequest, exchange } = setUp();
  const book = store.create('book', VALUES);
  Object.assign(book, { isLent: null });

  const first = settled(book.save());
  for (const _ of ['create', 'search']) await exchange('lost');
  await first;

  Object.assign(book, { title: 'Feathers', isLent: false });
  const second = book.save();
  await exchange({ data: [row('4')] });
  const request = await nextRequest();
  expect([request.init.method, request.body]).toEqual([
    'PATCH',
    { data: { type: 'books', id: '4', attributes: { title: 'Feathers', 'is-lent': false } } },
  ]);
  await request.respond({ data: row('4', 'Feathers') });
  expect(await second).toMatchObject({ id: '4', title: 'Feathers', hasDirtyAttributes: false });
});

test('the same record object is tried again from whichever form', async () => {
  const { store, exchange } = setUp();
  const book = store.create('book', VALUES);
  const submit = () => new Tries().run(() => book.save());

  const first = settled(submit());
  await exchange('lost');
  await first;

  const second = submit();
  expect(await exchange({ data: [row('4')] })).toBe(QUESTION);
  await exchange({ data: row('4') });
  expect((await second).id).toBe('4');
});

test('who has seen it in a list by now, and writes something else into the same form, means another one, and is told of both', async () => {
  const { app, store, exchange } = setUp();
  const tries = new Tries();
  const submit = (title: string) => tries.run(() => saveValues(store.create('book'), { ...VALUES, title }));

  const first = settled(submit('Tar'));
  await exchange('lost');
  await first;
  store.push({ data: [row('4')] }, 'book');

  const second = submit('Feathers');
  await exchange({ data: [row('4')] });
  expect(await exchange({ data: row('5', 'Feathers') }, 201)).toBe('POST books');
  await second;
  expect(flashTexts(app)).toEqual([expect.stringContaining('earlier try was saved')]);
});

/** Saves a book several times, each time with another title. Each entry has the title and the server's responses. */
async function correctOften(tries: readonly (readonly [title: string, ...responses: unknown[]])[]) {
  const { store, nextRequest } = setUp();
  const book = store.create('book', VALUES);
  const lines: unknown[] = [];

  for (const [title, ...responses] of tries) {
    book.title = title;
    const save = settled(book.save());
    for (const response of responses) {
      const { init, line, body, ...request } = await nextRequest();
      const asked = line === `GET https://server.test/v1/${QUESTION.slice(4)}`;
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

test.each([
  [
    'a second try that gets lost too is looked for by its own values',
    [
      ['Tar', 'lost', 'lost'],
      ['Feathers', { data: [] }, 'lost', 'lost'],
      ['Feathers', { data: [row('4', 'Feathers')] }, { data: row('4', 'Feathers') }],
    ],
    [['POST', 'Tar'], 'search', 'search', ['POST', 'Feathers'], 'search', 'search', ['GET', undefined]],
  ],
  [
    'a correction that gets lost is sent to the same one, with all that may be there of it',
    [
      ['Tar', 'lost', 'lost'],
      ['Feathers', { data: [row('4')] }, 'lost'],
      ['Tar', { data: row('4') }],
    ],
    [['POST', 'Tar'], 'search', 'search', ['PATCH', 'Feathers'], ['PATCH', 'Tar']],
  ],
] as const)('%s', async (_, tries, lines) => {
  expect(await correctOften(tries)).toEqual({ lines, id: '4' });
});

test('of two equal ones that got lost each finds its own, and one that is not there is created', async () => {
  const { store, exchange } = setUp();
  const tries = new Tries();
  const submit = () =>
    spawn(store, function* () {
      const saves = [1, 2, 3].map(() => saveValues(store.create('book'), VALUES));
      const [failure] = yield* failuresOf(saves);
      if (failure) throw failure;
      return saves.map(({ value }) => value?.id);
    });

  const first = settled(tries.run(submit));
  for (const _ of [1, 2, 3]) await exchange('lost');
  await first;

  const second = tries.run(submit);
  for (const _ of [1, 2, 3]) await exchange({ data: [row('5'), row('4')] });
  const lines = [
    await exchange({ data: row('5') }),
    await exchange({ data: row('4') }),
    await exchange({ data: row('6') }, 201),
  ];

  expect(lines).toEqual(['GET books/5', 'GET books/4', 'POST books']);
  expect(await second).toEqual(['5', '4', '6']);
});

test('where the server does not let the user look, it may have been saved, and is sent again only by the user', async () => {
  const { exchange, openForm } = setUp();
  const submit = openForm();
  const first = settled(submit());
  await exchange('lost');
  await first;

  const second = settled(submit());
  expect(await exchange(REFUSED, 403)).toBe(QUESTION);
  expect(await second).toHaveProperty('error.errors.0.code', 'perhaps-saved');

  const third = submit();
  expect(await exchange({ data: row('5') }, 201)).toBe('POST books');
  await third;
});

test.each([
  ['tidied its name', row('4', 'TAR.', {}, '2')],
  [
    'rounded a number, and does not say who made it',
    row('4', 'Tar', { 'page-count': 8, 'created-at': '2999-01-01T00:00Z' }),
  ],
  ['rounded a number, and says neither who made it nor when', row('4', 'Tar', { 'page-count': 8 })],
  ['left out a link', { ...row('4'), relationships: {} }],
  ['filled in what was blank, and does not say who made it', row('4', 'Tar', { keywords: ['road'] })],
])('a server that has %s makes no twin untold: the user looks first', async (_, made) => {
  const { store, exchange } = setUp();
  const tries = new Tries();
  const values = { ...VALUES, pageCount: 7.6, keywords: [] };
  const submit = () => tries.run(() => saveValues(store.create('book'), values));
  const first = settled(submit());
  await exchange('lost');
  await first;

  const second = settled(submit());
  expect(await exchange({ data: [row('5', 'Feathers'), made] })).toBe(QUESTION);
  expect(await second).toHaveProperty('error.errors.0.code', 'perhaps-saved');

  const third = submit();
  expect(await exchange({ data: row('6') }, 201)).toBe('POST books');
  await third;
});

test('what the server has filled in is no difference if the record belongs to one that the user has created', async () => {
  const { store, exchange } = setUp();
  const author = saveValues(store.create('author'));
  await exchange({ data: { type: 'authors', id: '7' } }, 201);
  await author;
  const tries = new Tries();
  const submit = () => tries.run(() => saveValues(store.create('book'), { ...VALUES, keywords: [] }));

  const first = settled(submit());
  await exchange('lost');
  await first;

  const second = submit();
  await exchange({ data: [row('4', 'Tar', { keywords: ['road'] })] });
  expect(await exchange({ data: row('4') })).toBe('GET books/4');
  await second;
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
  [429, 'POST books'],
  [502, QUESTION],
])('after a create that got %i the next request is %s', async (status, line) => {
  const { exchange, openForm } = setUp();
  const submit = openForm();

  const first = settled(submit());
  await exchange(REFUSED, status);
  await first;

  const second = settled(submit());
  expect(await exchange(REFUSED, 401)).toBe(line);
  await second;
});
