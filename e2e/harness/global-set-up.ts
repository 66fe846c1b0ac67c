import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildClient, buildForNode } from '@testing/browser/builds';
import { installChromiumIfMissing } from '@testing/browser/chromium';
import { keptBuild } from '@testing/browser/kept-build';

const CODE = ['src', 'package-lock.json', 'tsconfig.json', 'testing/browser/builds.ts'];
const CLIENT = [...CODE, 'index.html', 'public', 'vite.config.ts', 'scripts/vite'];
const DEMO = [...CODE, 'demo', 'vite.node.config.ts'];
const SCREENS = [...CODE, 'e2e/crawl'];

/** Builds once for all workers, which learn the paths from the environment. */
export default function globalSetUp(): void {
  installChromiumIfMissing();

  const client = keptBuild('client', CLIENT, buildClient);
  process.env.E2E_CLIENT_FOLDER = join(client, 'client');

  const demo = keptBuild('demo', DEMO, (folder) => buildForNode('demo/serve-demo.ts', folder));
  process.env.E2E_DEMO_BUNDLE = join(demo, 'serve-demo/serve-demo.js');

  const screens = keptBuild('screens', SCREENS, (folder) => {
    const list = execFileSync(process.execPath, ['scripts/run.mjs', 'e2e/crawl/print-screens.ts']);
    writeFileSync(join(folder, 'screens.json'), list);
  });
  process.env.E2E_SCREENS_FILE = join(screens, 'screens.json');
}
