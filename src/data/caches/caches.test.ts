import { libraryServer } from '@testing/library-server';
import { freezeTime } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { FindAndLoadMissing } from './find-and-load-missing';
import { MetadataService } from './metadata-service';
import { ModelLoader } from './model-loader';
import { PowerPeek } from './power-peek';

test('power peek loads a type once, and refreshes what has grown old after an hour', async () => {
  freezeTime();
  const { app, server } = libraryServer(3);
  const peek = app.use(PowerPeek);

  const lists = await Promise.all([
    peek.all('book', { maxAge: 10, pageLimit: 5 }),
    peek.all('book'),
    peek.all('genre', { maxAge: 90 }),
  ]);
  expect(lists.map(({ length }) => length)).toEqual([3, 3, 3]);

  await vi.advanceTimersByTimeAsync(3 * 3_600_000);
  expect(server.pages).toEqual(['5@0', '25@0', '5@0']);
});

test('a model loader tries again after a failure, and never after a success', async () => {
  class GenreLoader extends ModelLoader<'genre'> {
    readonly modelName = 'genre';
  }

  const { app, nextRequest, requests } = scriptedStore();
  const loader = app.use(GenreLoader);

  loader.getAll().wait(() => undefined);
  await (await nextRequest()).drop();
  expect(loader.all.value).toBeUndefined();

  const load = loader.getAll();
  await (await nextRequest()).answer({ data: [{ type: 'genres', id: '1' }] });
  await load;
  await loader.getAll();
  expect([loader.all.value?.length, requests]).toEqual([1, []]);
});

test('a metadata service reads its lists from an empty answer', async () => {
  class BookMetadata extends MetadataService {
    readonly modelName = 'book';

    get statuses() {
      return this.textsOf('new-statuses');
    }
  }

  const { app, nextRequest } = scriptedStore();
  const metadata = app.use(BookMetadata);
  const request = await nextRequest();
  expect([request.line, metadata.statuses]).toEqual(['GET https://server.test/v1/books?filter[id]=-1', []]);

  await request.answer({ data: [], meta: { 'new-statuses': ['draft'] } });
  expect([metadata.statuses, metadata.isLoading]).toEqual([['draft'], false]);
});

test('only the missing ids are fetched', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const genres = (...ids: string[]) => ({ data: ids.map((id) => ({ type: 'genres', id })) });
  store.push(genres('4', '9'));

  expect(await app.use(FindAndLoadMissing).all('genre', [])).toEqual([]);

  const found = app.use(FindAndLoadMissing).all('genre', [3, '4', 5]);
  const request = await nextRequest();
  await request.answer(genres('3', '5'));

  expect(request.line).toBe('GET https://server.test/v1/genres?page[limit]=2&filter[id]=3,5');
  expect((await found).map(({ id }) => id)).toEqual(['4', '3', '5']);
});
