import { freezeTime, platformApp } from '@testing/platform-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { BrowserGeolocation } from './browser-geolocation';

test("the browser's question for the position is not waited for without end", async () => {
  freezeTime();
  onTestFinished(() => void vi.unstubAllGlobals());
  const browser = platformApp().app.use(BrowserGeolocation);
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: () => {} } });
  const position = browser.getCurrent(30_000);

  vi.advanceTimersByTime(30_000);

  await expect(position).rejects.toThrow('No position came in time.');
});
