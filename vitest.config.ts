import { defineConfig } from 'vitest/config';

export default defineConfig({
  resolve: { tsconfigPaths: true },
  oxc: { target: 'es2023' },
  test: {
    include: ['{src,demo,testing,e2e,scripts}/**/*.test.{ts,tsx}'],
    environment: 'happy-dom',
    setupFiles: ['testing/set-up.ts'],
    // No module holds state, so test files can share a worker's module cache.
    isolate: false,
    maxWorkers: process.env.CI ? undefined : 2,
    // Room for short-lived objects, of which drawing a screen makes many.
    execArgv: ['--max-semi-space-size=64'],
    testTimeout: 60_000,
    expect: { poll: { timeout: 10_000 } },
    restoreMocks: true,
    // The device's zone, wherever the tests are run.
    env: { TZ: 'UTC' },
  },
});
