import { spawn } from '@core/tasks/spawn';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { Genre } from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { saveValues } from './save-values';
import { type AfterSave, tryDelete, trySave } from './try-save';

const refusal = { errors: [{ status: '422', detail: 'Name is taken' }] };

function setUp(count: number) {
  const { app, store, nextRequest } = scriptedStore();
  const data = Array.from({ length: count }, (_, index) => ({ type: 'genres', id: `${index + 1}` }));

  async function respond(...statuses: number[]) {
    for (const status of statuses) await (await nextRequest()).respond(status === 200 ? '' : refusal, status);
  }

  return {
    store,
    respond,
    genres: store.push({ data }, 'genre'),
    flashes: () => app.use(FlashMessages).queue.map(({ type, message }) => `${type}: ${message}`),
  };
}

test.each<[number[], AfterSave, string[]]>([
  [[200, 200], {}, ['success: Saved.']],
  [[422, 200, 422], {}, ['error: Name is taken']],
  [[422], { failureType: 'warning' }, ['warning: Name is taken']],
  [[422, 500], { failureMessage: 'Not saved.' }, ['error: Not saved.']],
])('saves that get %j, with %j', async (statuses, report, messages) => {
  const { genres, respond, flashes } = setUp(statuses.length);
  const onSuccess = vi.fn<() => void>();
  const isAccepted = statuses.every((status) => status === 200);

  const save = trySave(genres, {}, { ...report, successMessage: 'Saved.', onSuccess });
  await respond(...statuses);

  expect(await save).toBe(isAccepted);
  expect(onSuccess).toHaveBeenCalledTimes(isAccepted ? 1 : 0);
  expect(flashes()).toEqual(messages);
});

test('refused values are taken off and a refused new record is dropped, also when the caller has gone', async () => {
  const { store, genres, respond, flashes } = setUp(2);
  const names = () => store.peekAll('genre').map(({ name }) => name);

  spawn({}, function* () {
    yield* trySave([...genres, store.create('genre')], ({ id }) => ({ name: `Genre ${id}` }));
  }).cancel();
  await respond(422, 200, 422);

  expect(names()).toEqual(['Genre 1', undefined]);
  expect(flashes()).toEqual(['error: Name is taken']);
});

test('a record whose delete is refused comes back with its edits', async () => {
  const { store, genres, respond } = setUp(2);
  for (const genre of genres) genre.name = 'Edited';

  const deleting = tryDelete(genres);
  await respond(200, 422);

  expect(await deleting).toBe(false);
  expect(store.peekAll('genre').map(({ id, name, isDeleted }) => [id, name, isDeleted])).toEqual([
    ['2', 'Edited', false],
  ]);
});

test('what cannot be set, or is no field at all, is no value to save', async () => {
  const [genre] = setUp(1).genres as [Genre];

  // @ts-expect-error -- a getter
  await expect(saveValues(genre, { name: 'Elm', isNew: false })).rejects.toThrow(TypeError);
  expect(genre).toMatchObject({ name: undefined, isSaving: false });
  // @ts-expect-error -- misspelt
  await expect(saveValues(genre, { nmae: 'Elm' })).rejects.toThrow('"genre" has no field "nmae"');
});
