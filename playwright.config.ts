import { defineConfig } from '@playwright/test';
import { chromiumLaunchOptions } from './testing/browser/chromium';

export default defineConfig({
  testDir: '.',
  testMatch: '{e2e,src}/**/*.e2e.ts',
  globalSetup: './e2e/harness/global-set-up.ts',
  fullyParallel: true,
  workers: process.env.CI ? '50%' : 2,
  forbidOnly: Boolean(process.env.CI),
  reporter: 'list',
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    launchOptions: chromiumLaunchOptions(),
    viewport: { width: 1440, height: 900 },
    locale: 'en-US',
    timezoneId: 'America/Chicago',
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
  },
});
