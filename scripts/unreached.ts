// npm run unreached
// Refuses code that no screen reaches, whether or not tests do.
import { execSync } from 'node:child_process';

type Findings = { name: string }[];

interface KnipReport {
  issues: { file: string; files: Findings; exports: Findings; types: Findings }[];
}

// Knip takes each file that a glob finds for a program of its own, and would pass over what it exports.
const KNIP =
  'knip --production --include files,exports,types --include-entry-exports --reporter json --no-exit-code';

/** The globs look for routes and for the classes of records. */
const needsNoImport = (file: string, name: string) =>
  /^src\/spare\/|routes\.ts$/.test(file) || (file.includes('/records/') && /^[A-Z][a-z]/.test(name));

const { issues }: KnipReport = JSON.parse(execSync(KNIP, { encoding: 'utf8' }));
const unreached = issues.flatMap(({ file, files, exports, types }) =>
  files.length > 0
    ? file
    : [...exports.filter(({ name }) => !needsNoImport(file, name)), ...types].map(
        ({ name }) => `${file}#${name}`,
      ),
);

if (unreached.length > 0) {
  const advice =
    'No screen reaches these. Use them, delete them, or move what is of general use to src/spare:';
  console.log([advice, ...unreached].join('\n  '));
  process.exitCode = 1;
}
