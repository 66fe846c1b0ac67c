import { ServerError } from '@core/errors/server-error';
import { ScreenLoadError } from '@core/router/load-screen';
import { startPiece } from '@testing/start-piece';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ScreenFailure } from './screen-failure';

test('a screen that nobody tends tries again by itself after an outage, but not after a refusal', async () => {
  const { show } = await startPiece();
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());

  const triesAfter = (status: string) => {
    const retry = vi.fn();
    show(<ScreenFailure error={new ServerError([{ status, detail: 'Away' }])} retry={retry} />);
    vi.advanceTimersByTime(60_000);
    return retry.mock.calls.length;
  };

  expect([triesAfter('503'), triesAfter('403')]).toEqual([1, 0]);
});

test('a screen whose code did not arrive gets a new page by itself, once there is one', async () => {
  const { show, page, internet } = await startPiece();
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { respond } = internet;
  internet.respond = () => Promise.reject(new TypeError('Offline'));

  show(<ScreenFailure error={new ScreenLoadError('Offline')} retry={vi.fn()} />);
  await vi.advanceTimersByTimeAsync(61_000);
  expect(page.reloadCount).toBe(0);

  internet.respond = respond;
  await vi.advanceTimersByTimeAsync(61_000);
  expect(page.reloadCount).toBe(1);
});
