// Runs a TypeScript file with the project's aliases and globs, which Node 20 cannot do alone.
import { resolve } from 'node:path';
import { createServer, createServerModuleRunner } from 'vite';

const [file] = process.argv.splice(2, 1);

const vite = await createServer({
  configFile: false,
  logLevel: 'warn',
  resolve: { tsconfigPaths: true },
  oxc: { target: 'es2023' },
  optimizeDeps: { noDiscovery: true },
  server: { middlewareMode: true, ws: false, watch: null },
});

try {
  await createServerModuleRunner(vite.environments.ssr, { hmr: false }).import(resolve(file));
} finally {
  await vite.close();
}
