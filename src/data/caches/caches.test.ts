import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { FindAndLoadMissing } from './find-and-load-missing';
import { MetadataService } from './metadata-service';
import { ModelLoader } from './model-loader';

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
  await (await nextRequest()).respond({ data: [{ type: 'genres', id: '1' }] });
  await load;
  await loader.getAll();
  expect([loader.all.value?.length, requests]).toEqual([1, []]);
});

test('a metadata service reads its lists from an empty response', async () => {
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

  await request.respond({ data: [], meta: { 'new-statuses': ['draft'] } });
  expect(metadata.statuses).toEqual(['draft']);
  expect(metadata.isLoading).toBe(false);
});

test('only the missing ids are fetched', async () => {
  const { app, store, nextRequest } = scriptedStore();
  const genres = (...ids: string[]) => ({ data: ids.map((id) => ({ type: 'genres', id })) });
  store.push(genres('4', '9'));

  expect(await app.use(FindAndLoadMissing).all('genre', [])).toEqual([]);

  const found = app.use(FindAndLoadMissing).all('genre', [3, '4', 5]);
  const request = await nextRequest();
  await request.respond(genres('3', '5'));

  expect(request.line).toBe('GET https://server.test/v1/genres?page[limit]=2&filter[id]=3,5');
  expect((await found).map(({ id }) => id)).toEqual(['4', '3', '5']);
});
