// Bundles programs that run in Node: the demo server and the benchmarks.
import { defineConfig } from 'vite';

export default defineConfig({
  logLevel: 'warn',
  publicDir: false,
  resolve: { tsconfigPaths: true },
  // Node cannot see this package's named exports, so it is bundled.
  ssr: { noExternal: ['@googlemaps/polyline-codec'] },
  oxc: { target: 'es2023' },
  build: { target: 'es2023' },
});
