import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { CHUNKS } from './scripts/vite/chunks.ts';
import { demoServer } from './scripts/vite/demo-server.ts';
import { englishOnly } from './scripts/vite/english-only.ts';
import { hostPage } from './scripts/vite/host-page.ts';
import { recordRegistry } from './scripts/vite/record-registry.ts';

export default defineConfig({
  base: './',
  plugins: [react(), tailwindcss(), hostPage(), recordRegistry(), englishOnly(), demoServer()],
  // Addresses are in the hash, so no other path needs to fall back to the host page.
  appType: 'mpa',
  server: { port: Number(process.env.PORT || 4200), watch: { ignored: ['**/.output/**'] } },
  resolve: { tsconfigPaths: true },
  // Node cannot see this package's named exports, so it is bundled.
  ssr: { noExternal: ['@googlemaps/polyline-codec'] },
  // Any target but "esnext", which would leave decorators untranslated.
  oxc: { target: 'es2023' },
  // `npm run bench` holds the budget that matters: what is loaded before signing in.
  build: {
    target: 'es2023',
    chunkSizeWarningLimit: 2000,
    rolldownOptions: { output: { codeSplitting: { groups: CHUNKS } } },
  },
});
