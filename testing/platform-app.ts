import { App } from '@core/services/app';
import { provideStandIns, type StandInOptions } from '@platform/provide-stand-ins';
import { onTestFinished, vi } from 'vitest';

/** An application with nothing but the platform's stand-ins, which ends with the test. */
export function platformApp(options?: StandInOptions) {
  const app = new App();
  onTestFinished(() => app.destroy());

  return { app, ...provideStandIns(app, options) };
}

/** Stops the timers and the date for the rest of the test. */
export function freezeTime(now = new Date('2026-06-01T08:00:00Z')): void {
  vi.useFakeTimers({ now, toFake: ['Date', 'setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  onTestFinished(() => {
    vi.useRealTimers();
  });
}

/** Lets every chain of promises that can finish do so. */
export function settled(): Promise<void> {
  return new Promise((resolve) => setImmediate(resolve));
}
