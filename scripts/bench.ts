// npm run bench [-- store start-up]
// Benchmarks run bundled and in production mode, so that the figures are those of the code that ships.
import { spawnSync } from 'node:child_process';
import { buildForNode, makeBuildFolder } from '@testing/browser/builds';

const { folder, remove } = makeBuildFolder('bench');

try {
  const runner = buildForNode('bench/runner/run-benchmarks.ts', folder);
  const { status } = spawnSync(process.execPath, ['--expose-gc', runner, ...process.argv.slice(2)], {
    stdio: 'inherit',
    env: { ...process.env, NODE_ENV: 'production', BUILD_FOLDER: folder },
  });
  process.exitCode = status ?? 1;
} finally {
  remove();
}
