import { defineConfig } from 'vitest/config';
import { moduleCacheKeys } from './scripts/vite/module-cache-keys.ts';

export default defineConfig({
  plugins: [moduleCacheKeys()],
  resolve: { tsconfigPaths: true },
  oxc: { target: 'es2023' },
  test: {
    include: ['{src,demo,testing,e2e,scripts,bench}/**/*.test.{ts,tsx}'],
    environment: 'happy-dom',
    setupFiles: ['testing/set-up.ts'],
    // No module holds state, so test files can share a worker's module cache.
    isolate: false,
    // Translating the client anew would be a third of a short run.
    experimental: { fsModuleCache: true },
    maxWorkers: process.env.CI ? undefined : 2,
    // Room for short-lived objects, of which drawing a screen makes many.
    execArgv: ['--max-semi-space-size=64'],
    // A hung test is told by the twenty seconds of its last step. This is for long ones on a busy machine.
    testTimeout: 120_000,
    // As in a browser, a test that passes only at its second try is named as flaky.
    retry: process.env.CI ? 1 : 0,
    expect: { poll: { timeout: 20_000 } },
    restoreMocks: true,
    // Otherwise, each mock keeps the application of its test for as long as the worker runs.
    clearMocks: true,
    // The device's zone, wherever the tests are run.
    env: { TZ: 'UTC' },
  },
});
