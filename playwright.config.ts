import { defineConfig } from '@playwright/test';
import { chromiumLaunchOptions } from './testing/browser/chromium';

export default defineConfig({
  testDir: '.',
  projects: [
    { name: 'journeys', testMatch: '{e2e,src}/**/*.e2e.ts', testIgnore: 'e2e/crawl/**' },
    { name: 'crawl', testMatch: 'e2e/crawl/*.e2e.ts' },
  ],
  // Each worker would otherwise put the demo server's bundle through Babel.
  build: { external: ['**/.output/**'] },
  globalSetup: './e2e/harness/global-set-up.ts',
  fullyParallel: true,
  workers: 2,
  // A test that passes only at its second try is named as flaky.
  retries: process.env.CI ? 1 : 0,
  forbidOnly: Boolean(process.env.CI),
  reporter: 'list',
  // Against a hang, not a measure of speed: on a busy machine a long journey takes several times its usual time.
  timeout: 120_000,
  expect: { timeout: 20_000 },
  use: {
    launchOptions: chromiumLaunchOptions(),
    viewport: { width: 1440, height: 900 },
    locale: 'en-US',
    timezoneId: 'America/Chicago',
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
  },
});
