import { isOutage } from '@core/errors/server-error';
import { freezeTime } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';

test("a stuck save fails as an outage after a minute, and frees the record's next one", async () => {
  freezeTime();
  const { store, requests } = scriptedStore();
  const [book] = store.push({ data: { type: 'books', id: '1' } }, 'book');
  const saves = [book?.save(), book?.save()];
  for (const save of saves) save?.wait(() => undefined);

  await vi.advanceTimersByTimeAsync(59_000);
  expect(saves[0]?.state).toBe('running');
  expect(requests).toHaveLength(1);

  // For ten more seconds, it reads whether the server has saved the book all the same.
  await vi.advanceTimersByTimeAsync(11_000);
  expect(isOutage(saves[0]?.error)).toBe(true);
  expect(requests.map(({ init }) => init.signal?.aborted)).toEqual([true, true, false]);
});

test('reads that take long make room for others', async () => {
  freezeTime();
  const { store, requests } = scriptedStore();
  const runs = Array.from({ length: 9 }, (_, at) => store.find('book', String(at + 1)));

  await vi.advanceTimersByTimeAsync(9000);
  expect(requests).toHaveLength(8);

  await vi.advanceTimersByTimeAsync(1000);
  expect(requests).toHaveLength(9);

  // The slow reads were not cancelled.
  await requests[0]?.respond({ data: { type: 'books', id: '1' } });
  expect(runs[0]?.state).toBe('succeeded');
});
