import { spawn } from '@core/tasks/spawn';
import { FlashMessages } from '@platform/flash/flash-messages';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { ModelPersistence } from './model-persistence';

const refusal = { errors: [{ status: '422', detail: 'Name is taken' }] };

function setUp(count: number) {
  const { app, store, nextRequest } = scriptedStore();
  const data = Array.from({ length: count }, (_, index) => ({ type: 'genres', id: `${index + 1}` }));

  async function answer(...statuses: number[]) {
    for (const status of statuses) await (await nextRequest()).answer(status === 200 ? '' : refusal, status);
  }

  return {
    store,
    answer,
    models: store.push({ data }, 'genre'),
    persistence: app.use(ModelPersistence),
    flashes: () => app.use(FlashMessages).queue.map(({ type, message }) => `${type}: ${message}`),
  };
}

test.each([
  [[200, 200], true, ['success: Saved.']],
  [[422, 200, 422], true, ['error: Name is taken']],
  [[422], false, []],
])('saves answered with %j', async (statuses, shouldShowErrors, messages) => {
  const { persistence, models, answer, flashes } = setUp(statuses.length);
  const afterSave = vi.fn<() => void>();
  const refusedCount = statuses.filter((status) => status === 422).length;

  const save = persistence.save({ models, successMessage: 'Saved.', shouldShowErrors, afterSave });
  await answer(...statuses);

  expect(await save).toMatchObject({ isSuccessful: refusedCount === 0, errors: { length: refusedCount } });
  expect(afterSave).toHaveBeenCalledTimes(refusedCount === 0 ? 1 : 0);
  expect(flashes()).toEqual(messages);
});

test('a refusal that the caller meant to show is flashed when the caller has gone', async () => {
  const { persistence, models, answer, flashes } = setUp(1);

  spawn({}, function* () {
    yield* persistence.save({ models, shouldShowErrors: false });
  }).cancel();
  await answer(422);

  expect(flashes()).toEqual(['error: Name is taken']);
});

test('refused values are taken off and a refused new record is dropped, also when the caller has gone', async () => {
  const { store, persistence, models, answer, flashes } = setUp(2);
  const names = () => store.peekAll('genre').map(({ name }) => name);

  spawn({}, function* () {
    yield* persistence.saveValues({
      models: [...models, store.create('genre')],
      values: ({ id }) => ({ name: `Genre ${id}` }),
    });
  }).cancel();
  await answer(422, 200, 422);

  expect(names()).toEqual(['Genre 1', undefined]);
  expect(flashes()).toEqual(['error: Name is taken']);
});

test('a record whose delete is refused comes back with its edits', async () => {
  const { store, persistence, models, answer } = setUp(2);
  for (const genre of models) genre.name = 'Edited';

  const destroy = persistence.destroyRecords({ models });
  await answer(200, 422);

  expect((await destroy).isSuccessful).toBe(false);
  expect(store.peekAll('genre').map(({ id, name, isDeleted }) => [id, name, isDeleted])).toEqual([
    ['2', 'Edited', false],
  ]);
});
