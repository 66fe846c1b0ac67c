import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildClient, buildForNode, makeBuildFolder } from '@testing/browser/builds';
import { installChromiumIfMissing } from '@testing/browser/chromium';

/** Builds once for all workers, which learn the paths from the environment. */
export default function globalSetUp(): () => void {
  installChromiumIfMissing();

  const { folder, remove } = makeBuildFolder('e2e');
  process.env.E2E_CLIENT_FOLDER = buildClient(folder);
  process.env.E2E_DEMO_BUNDLE = buildForNode('demo/serve-demo.ts', folder);

  process.env.E2E_SCREENS_FILE = join(folder, 'screens.json');
  const screens = execFileSync(process.execPath, ['scripts/run.mjs', 'e2e/crawl/print-screens.ts']);
  writeFileSync(process.env.E2E_SCREENS_FILE, screens);

  return remove;
}
