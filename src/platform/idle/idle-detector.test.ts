import { freezeTime, platformApp } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { BrowserIdleDetector, IDLE_AFTER, IdleDetector } from './idle-detector';

test('the user is idle after a while without a sign of life, and until the next', () => {
  freezeTime();
  const { app } = platformApp();
  const detector = app.provide(IdleDetector, () => new BrowserIdleDetector(app)).use(IdleDetector);
  const press = () => document.body.dispatchEvent(new KeyboardEvent('keydown'));

  vi.advanceTimersByTime(IDLE_AFTER - 1);
  press();
  vi.advanceTimersByTime(IDLE_AFTER - 1);
  expect(detector.isUserIdle).toBe(false);

  vi.advanceTimersByTime(1);
  expect(detector.isUserIdle).toBe(true);

  press();
  expect(detector.isUserIdle).toBe(false);
  expect(detector.returnCount).toBe(1);

  // The phone sleeps, and its timers with it.
  vi.setSystemTime(Date.now() + IDLE_AFTER);
  expect(detector.isUserIdle).toBe(false);
  press();
  expect(detector.returnCount).toBe(2);
});
