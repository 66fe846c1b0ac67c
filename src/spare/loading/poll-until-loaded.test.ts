import { Owner } from '@core/services/owner';
import { freezeTime } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { pollUntilLoaded } from './poll-until-loaded';

const book = (id: string, status: string) => ({ type: 'books', id, attributes: { status } });

test('only unfinished records are read again, until none is left', async () => {
  freezeTime();
  const { app, store, requests, nextRequest } = scriptedStore();
  const data = [book('1', 'draft'), book('2', 'printed'), book('3', 'draft')];
  const books = store.push({ data }, 'book');
  const printing = pollUntilLoaded(new Owner(app), 'book', books, {
    isLoading: ({ status }) => status === 'draft',
  });

  const first = await nextRequest();
  expect(first.line).toContain('filter[id]=1,3&');
  await first.respond({ data: [book('1', 'printed'), book('3', 'draft')] });
  expect(requests).toEqual([]);

  await vi.advanceTimersByTimeAsync(10_000);
  const second = await nextRequest();
  expect(second.line).toContain('filter[id]=3&');
  await second.respond({ data: [book('3', 'printed')] });
  expect(printing.isSuccessful).toBe(true);
});
