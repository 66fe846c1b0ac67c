// npm run bench [-- store start-up]
// Benchmarks run bundled and in production mode, so that the figures are those of the code that ships.
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { buildForNode, makeBuildFolder } from '@testing/browser/builds';

const wanted = process.argv.slice(2);
const files = readdirSync('bench')
  .filter((file) => /\.bench\.tsx?$/.test(file))
  .filter((file) => wanted.length === 0 || wanted.some((name) => file.includes(name)));
if (files.length === 0) throw new Error(`No benchmark is named ${wanted.join(' or ')}`);

const { folder, remove } = makeBuildFolder('bench');

try {
  const runner = buildForNode('bench/runner/run-benchmark.ts', folder);

  // A process for each: what one benchmark leaves in the heap would count against the next.
  for (const file of files) {
    const { status } = spawnSync(process.execPath, ['--expose-gc', runner, file], {
      stdio: 'inherit',
      env: { ...process.env, NODE_ENV: 'production', BUILD_FOLDER: folder },
    });
    if (status !== 0) process.exitCode = 1;
  }
} finally {
  remove();
}
