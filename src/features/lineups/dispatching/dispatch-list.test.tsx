import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { DispatchList } from './dispatch-list';

test('a shift that was taken off a dispatch long fulfilled is no longer counted', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { demo, show } = await startPiece({ as: 'operations' });
  const [dispatch] = demo.db
    .all('lineup-dispatches')
    .filter((row) => row.many('lineup-dispatch-shifts').length > 1);
  dispatch?.set({ 'is-fulfilled': true, 'is-fulfilling': false });
  const shifts = dispatch?.many('lineup-dispatch-shifts') ?? [];
  const dispatchIds = [dispatch?.id ?? ''];
  show(<DispatchList dispatchIds={dispatchIds} afterFulfillment={() => {}} />);
  await screen.findByText(`${shifts.length} shifts`);

  shifts[0]?.remove();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await screen.findByText(new RegExp(`^${shifts.length - 1} shifts?$`))).toBeTruthy();
});
