import { Owner } from '@core/services/owner';
import { AppContext } from '@core/services/use-service';
import { act, render, screen } from '@testing-library/react';
import { freezeTime, settled } from '@testing/platform-app';
import { scriptedStore } from '@testing/scripted-store';
import { observer } from 'mobx-react-lite';
import { expect, test, vi } from 'vitest';
import { saveThenPollUntil } from './save-then-poll-until';
import { usePollUntilLoaded } from './use-poll-until-loaded';

const book = (id: string, status: string) => ({ type: 'books', id, attributes: { status } });

test('work is asked for and followed to its end, through a dropped connection', async () => {
  freezeTime();
  const { app, store, nextRequest } = scriptedStore();
  const until = ({ status }: { status: string | null }) => status === 'printed';

  const printing = saveThenPollUntil(new Owner(app), store.create('book'), { every: 1000, until });
  await (await nextRequest()).answer({ data: book('1', 'draft') });
  await vi.advanceTimersByTimeAsync(1000);
  await (await nextRequest()).drop();
  await vi.advanceTimersByTimeAsync(1000);
  await (await nextRequest()).answer({ data: book('1', 'printed') });

  expect(printing.value?.id).toBe('1');
});

test('of a list, only the unfinished records are read again, until there are none, whatever the connection', async () => {
  freezeTime();
  const { app, store, requests, nextRequest } = scriptedStore();
  const model = store.push({ data: [book('1', 'draft'), book('2', 'printed'), book('3', 'draft')] }, 'book');

  const Progress = observer(() => (
    <p>
      {usePollUntilLoaded({ model, isWorkedOn: ({ status }) => status === 'draft' }) ? 'Printing' : 'Done'}
    </p>
  ));
  render(
    <AppContext value={app}>
      <Progress />
    </AppContext>,
  );

  await (await nextRequest()).drop();
  await vi.advanceTimersByTimeAsync(10_000);

  for (const [asked, finished] of [
    ['1,3', '1'],
    ['3', '3'],
  ] as const) {
    expect(screen.getByText('Printing')).toBeVisible();
    const request = await nextRequest();
    expect(request.line).toContain(`filter[id]=${asked}&`);

    await act(() => request.answer({ data: [book(finished, 'printed')] }));
    await vi.advanceTimersByTimeAsync(10_000);
  }

  await settled();
  expect(screen.getByText('Done')).toBeVisible();
  expect(requests).toEqual([]);
});
