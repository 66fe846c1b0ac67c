import { libraryServer } from '@testing/library-server';
import { freezeTime } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { PowerPeek } from './power-peek';

test('a type is loaded once for all callers, and again when its records are too old', async () => {
  freezeTime();
  const { app, server } = libraryServer(3);
  const peek = app.use(PowerPeek);
  const load = () =>
    Promise.all([peek.all('book', { maxAge: 10, pageLimit: 5 }), peek.all('book'), peek.all('genre')]);

  expect((await load()).map(({ length }) => length)).toEqual([3, 3, 3]);

  await vi.advanceTimersByTimeAsync(30 * 60_000);
  await load();
  expect(server.pages).toEqual(['5@0', '25@0', '5@0']);
});
