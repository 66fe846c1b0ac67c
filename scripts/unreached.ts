// npm run unreached [-- --update]
// Holds the code that no screen reaches, whether or not tests do, against the list of what waits for a screen.
import { execSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { readWaitingList, WAITING_LIST, writeWaitingList } from './steps/waiting-list';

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

const listed = readWaitingList();
const unlisted = unreached.filter((entry) => !listed.includes(entry));
const outdated = listed.filter((entry) => !unreached.includes(entry));

if (process.argv.includes('--update')) {
  writeWaitingList(unreached);
  print('Now waiting for a screen:', unlisted);
  print('No longer waiting:', outdated);
} else if (unlisted.length + outdated.length > 0) {
  print('No screen reaches these. Use them, delete them, or list them if their screen is to come:', unlisted);
  print('These are reached now, or gone, and must leave the list:', outdated);
  console.log(`"npm run unreached -- --update" brings ${WAITING_LIST} up to date.`);
  process.exitCode = 1;
}

function print(heading: string, entries: readonly string[]): void {
  if (entries.length > 0) console.log([heading, ...entries].join('\n  '));
}
