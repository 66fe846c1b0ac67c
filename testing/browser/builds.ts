import { execFileSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';

/** A folder of this run's own, so that several runs can go on at once. */
export function makeBuildFolder(name: string): { folder: string; remove: () => void } {
  mkdirSync('.output', { recursive: true });
  const folder = mkdtempSync(resolve('.output', `${name}-`));
  return { folder, remove: () => rmSync(folder, { recursive: true, force: true }) };
}

/** The production build, configured for the server that serves it. Returns its folder. */
export function buildClient(folder: string): string {
  const outDir = join(folder, 'client');
  viteBuild('--outDir', outDir);
  return outDir;
}

/** Bundles a TypeScript entry, which Node 20 cannot run as it is. Returns the bundle's path. */
export function buildForNode(entry: string, folder: string): string {
  const name = basename(entry, '.ts');
  viteBuild('--config', 'vite.node.config.ts', '--ssr', entry, '--outDir', join(folder, name));
  return join(folder, name, `${name}.js`);
}

function viteBuild(...options: string[]): void {
  execFileSync(
    process.execPath,
    ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'error', ...options],
    {
      stdio: 'inherit',
      env: { ...process.env, NODE_ENV: 'production', API_HOST: '', CLIENT_CONFIG: '' },
    },
  );
}
