import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

export default defineConfig({
  base: './',
  plugins: [react(), tailwindcss()],
  resolve: { tsconfigPaths: true },
  // Any target but "esnext", which would leave decorators untranslated.
  oxc: { target: 'es2023' },
  build: { target: 'es2023' },
});
