import { readFileSync } from 'node:fs';
import { runInNewContext } from 'node:vm';
import { freezeTime } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';

const script = readFileSync('public/load-watchdog.js', 'utf8');

test.each([
  { isNative: true, environment: 'production', loadsAfter: 9500, offers: 0 },
  { isNative: true, environment: 'production', loadsAfter: 11_000, offers: 1 },
  { isNative: true, environment: 'test', loadsAfter: 11_000, offers: 0 },
  { isNative: false, environment: 'production', loadsAfter: 11_000, offers: 0 },
])('%j', ({ isNative, environment, loadsAfter, offers }) => {
  freezeTime();
  const openUrl = vi.fn();
  const content = encodeURIComponent(
    JSON.stringify({ environment, webClientUrl: 'https://app.example.com' }),
  );
  const window = {
    Capacitor: { isNativePlatform: () => isNative, Plugins: { AppLauncher: { openUrl } } },
    confirm: () => true,
    isApplicationLoaded: false,
  };
  const document = { querySelector: () => ({ getAttribute: () => content }) };

  runInNewContext(script, { window, document, setTimeout, clearTimeout, setInterval, clearInterval });
  vi.advanceTimersByTime(loadsAfter);
  window.isApplicationLoaded = true;
  vi.advanceTimersByTime(60_000);

  expect(openUrl.mock.calls).toEqual(
    Array.from({ length: offers }, () => [{ url: 'https://app.example.com' }]),
  );
  expect(vi.getTimerCount()).toBe(0);
});
