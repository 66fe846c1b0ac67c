import { ServerError } from '@core/errors/server-error';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { ScreenFailure } from './screen-failure';

test('a screen that nobody tends tries again by itself after an outage, but not after a refusal', async () => {
  const { show } = await startPiece();
  vi.useFakeTimers();

  const triesAfter = (status: string) => {
    const retry = vi.fn();
    show(<ScreenFailure error={new ServerError([{ status, detail: 'Away' }])} retry={retry} />);
    vi.advanceTimersByTime(60_000);
    return retry.mock.calls.length;
  };

  expect([triesAfter('503'), triesAfter('403')]).toEqual([1, 0]);
});
