import type { KnipConfig } from 'knip';

// A pattern that ends in "!" also holds in production mode, where knip finds what no screen reaches.
export default {
  entry: [
    'src/app/main.tsx!',
    'src/app/routes/list-routes.ts!',

    // What no screen needs yet.
    'src/spare/**/!(*.test).{ts,tsx}!',

    // Found by a glob.
    'src/features/*/*/routes.ts!',
    'src/**/*.gallery.tsx',
    'demo/domains/**/*.ts',
    'bench/*.bench.{ts,tsx}',

    // Run as programs.
    'src/ui/gallery/main.tsx',
    'scripts/*.{ts,mjs}',
    'demo/{main,development,serve-demo}.ts',
    'e2e/crawl/{print-screens,crawl-report}.ts',
    'e2e/crawl/compared/{*.crawl,vitest.config}.ts',
    'bench/runner/run-benchmark.ts',
  ],
  project: [
    'src/**/*.{ts,tsx,css}!',
    '!src/**/*.{gallery,fixture}.{ts,tsx}!',
    '!src/ui/gallery/**!',
    '{demo,testing,e2e,bench,scripts}/**/*.{ts,tsx,mjs,css}',
  ],
  ignoreExportsUsedInFile: true,
} satisfies KnipConfig;
