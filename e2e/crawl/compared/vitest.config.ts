// The crawl's modes that compare what two clients show. They need no browser, and a clock that can be moved.
import { defineConfig } from 'vitest/config';
import base from '../../../vitest.config.ts';

const workers = Number(process.env.CRAWL_WORKERS ?? 1);

export default defineConfig({
  ...base,
  test: {
    ...base.test,
    include: ['e2e/crawl/compared/*.crawl.ts'],
    maxWorkers: workers,
    // A row that fades out can still be read for a moment, and that moment is not on the crawl's clock.
    environmentOptions: { happyDOM: { settings: { device: { prefersReducedMotion: 'reduce' } } } },
    // Each worker takes its share of the screens.
    projects: Array.from({ length: workers }, (_, index) => ({
      extends: true,
      test: { name: String(index + 1), provide: { share: { index, count: workers } } },
    })),
  },
});
