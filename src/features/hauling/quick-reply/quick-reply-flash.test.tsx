import { fromPromise } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import type { FlashOptions } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { act, fireEvent, screen } from '@testing-library/react';
import { freezeTime } from '@testing/platform-app';
import { press } from '@testing/press';
import { renderKit } from '@testing/render-kit';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { type QuickReplyData, QuickReplyFlash } from './quick-reply-flash';

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

test('a refused reply stays open with its text, and a saved one closes after two seconds', async () => {
  const save = vi
    .fn<(body: string) => Promise<void>>()
    .mockRejectedValueOnce(new Error('No signal'))
    .mockResolvedValue();
  const createComment = (body: string) => fromPromise(() => save(body));
  freezeTime();
  const flashMessages = renderKit(null).app.use(FlashMessages);
  const options: FlashOptions<QuickReplyData> = {
    message: 'Where are you?',
    sticky: true,
    view: QuickReplyFlash,
    data: { createComment },
  };
  act(() => void flashMessages.add(options));

  press('Reply');
  fireEvent.change(screen.getByLabelText('Your reply'), { target: { value: 'At the gate' } });
  press('Send');
  await pass(5000);
  expect(screen.getByRole('alert')).toHaveTextContent('No signal');

  press('Reply');
  press('Send');
  await pass(1999);
  expect(screen.getByText('Sent: At the gate')).toBeVisible();
  expect(flashMessages.queue).toHaveLength(1);

  await pass(1);
  expect(flashMessages.queue).toEqual([]);
});

test('a reply that got no response is sent only once', async () => {
  const { app, store, demo, user, show } = await startPiece({ as: 'driver' });
  const [day] = demo.db.where('trucker-shift-sets', { driver: 5 });
  const to = { commentableModelName: 'trucker-shift-set', commentableId: day?.id, createdById: '5' };
  const data: QuickReplyData = {
    createComment: (body) => saveValues(store.create('comment', to), { body }),
  };
  show(null);
  act(
    () => void app.use(FlashMessages).add({ message: 'Where?', sticky: true, view: QuickReplyFlash, data }),
  );

  demo.faults.add({ method: 'POST', path: '/v1/comments', drop: 'response', times: 1 });
  await user.click(await screen.findByRole('button', { name: 'Almost there' }));
  await screen.findByRole('alert');
  await user.click(screen.getByRole('button', { name: 'Almost there' }));
  await screen.findByText('Sent: Almost there');
  expect(demo.db.where('comments', { body: 'Almost there' })).toHaveLength(1);
});
