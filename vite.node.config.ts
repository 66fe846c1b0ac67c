// Bundles programs that run in Node: the demo server and the benchmarks.
import { defineConfig } from 'vite';

export default defineConfig({
  logLevel: 'warn',
  publicDir: false,
  resolve: { tsconfigPaths: true },
  oxc: { target: 'es2023' },
  build: { target: 'es2023' },
});
