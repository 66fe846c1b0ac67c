import { Owner } from '@core/services/owner';
import { freezeTime } from '@testing/platform-app';
import type { Book } from '@testing/sample-records';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test, vi } from 'vitest';
import { pollUntil } from './poll-until';

const book = (id: string, status: string) => ({ type: 'books', id, attributes: { status } });

test('reloads the record until the server has finished, despite a lost connection', async () => {
  freezeTime();
  const { app, store, nextRequest } = scriptedStore();
  const until = ({ status }: { status: string | null }) => status === 'printed';

  const [draft] = store.push({ data: book('1', 'draft') }, 'book') as [Book];

  const printing = pollUntil(new Owner(app), draft, { every: 1000, until });
  await vi.advanceTimersByTimeAsync(1000);
  await (await nextRequest()).drop();
  await vi.advanceTimersByTimeAsync(1000);
  await (await nextRequest()).respond({ data: book('1', 'printed') });

  expect(printing.value?.id).toBe('1');
});
