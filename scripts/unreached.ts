// npm run unreached
// Refuses code that no screen reaches, whether or not tests do.
import { execSync } from 'node:child_process';
import { readFileSync } from 'node:fs';

type Findings = { name: string }[];

interface KnipReport {
  issues: { file: string; files: Findings; exports: Findings; types: Findings }[];
}

const KNIP = 'knip --production --include files,exports,types --reporter json --no-exit-code';

const { issues }: KnipReport = JSON.parse(execSync(KNIP, { encoding: 'utf8' }));
const unreached = issues.flatMap(({ file, files, exports, types }) => {
  if (files.length === 0) return [...exports, ...types].map(({ name }) => `${file}#${name}`);

  // Knip heeds the tag on an export, but not where nothing reaches the file at all.
  return readFileSync(file, 'utf8').includes('@public') ? [] : file;
});

if (unreached.length > 0) {
  const advice = 'No screen reaches these. Use them, delete them, or tag what is of general use as @public:';
  console.log([advice, ...unreached].join('\n  '));
  process.exitCode = 1;
}
