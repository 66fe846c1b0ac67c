// npm run unreached
// Refuses code that no screen reaches, whether or not tests do.
import { execSync } from 'node:child_process';

type Findings = { name: string }[];

interface KnipReport {
  issues: { file: string; files: Findings; exports: Findings; types: Findings }[];
}

const KNIP = 'knip --production --include files,exports,types --reporter json --no-exit-code';

const { issues }: KnipReport = JSON.parse(execSync(KNIP, { encoding: 'utf8' }));
const unreached = issues.flatMap(({ file, files, exports, types }) =>
  files.length > 0 ? file : [...exports, ...types].map(({ name }) => `${file}#${name}`),
);

if (unreached.length > 0) {
  const advice =
    'No screen reaches these. Use them, delete them, or move what is of general use to src/spare:';
  console.log([advice, ...unreached].join('\n  '));
  process.exitCode = 1;
}
