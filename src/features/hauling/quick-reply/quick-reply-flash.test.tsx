import { fromPromise } from '@core/tasks/waits';
import type { FlashOptions } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { act, fireEvent, screen } from '@testing-library/react';
import { freezeTime } from '@testing/platform-app';
import { press } from '@testing/press';
import { renderKit } from '@testing/render-kit';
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
