// The list of code that no screen reaches yet. An entry is a file, or one export of it: "src/lib/text/casing.ts#slugify".
import { readFileSync, writeFileSync } from 'node:fs';

export const WAITING_LIST = 'waiting-for-a-screen.txt';

const HEADING = '# Code that no screen reaches yet. `npm run unreached -- --update` rewrites this list.';

export function readWaitingList(): string[] {
  return readFileSync(WAITING_LIST, 'utf8')
    .split(/\r?\n/)
    .filter((line) => line !== '' && !line.startsWith('#'));
}

export function writeWaitingList(entries: readonly string[]): void {
  writeFileSync(WAITING_LIST, [HEADING, ...entries.toSorted(), ''].join('\n'));
}

export function fileOf(entry: string): string {
  return entry.replace(/#.*/, '');
}
