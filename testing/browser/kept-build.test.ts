import { mkdtempSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';
import { keptBuild } from './kept-build';

it('builds again when a source is edited, added or renamed, and after a failure, but not for a test', () => {
  const sources = mkdtempSync(join(tmpdir(), 'sources-'));
  const built: string[] = [];
  onTestFinished(() => [sources, ...built].forEach((folder) => rmSync(folder, { recursive: true })));

  const write = (name: string, text: string) => writeFileSync(join(sources, name), text);

  function isBuiltAfter(change: () => void): boolean {
    let isBuilt = false;
    change();
    const folder = keptBuild('sample', [sources], () => (isBuilt = true));
    if (isBuilt) built.push(folder);
    return isBuilt;
  }

  write('a.ts', '1');
  expect(() => keptBuild('sample', [sources], () => JSON.parse('{'))).toThrow(SyntaxError);

  expect(isBuiltAfter(() => {})).toBe(true);
  expect(isBuiltAfter(() => write('a.test.ts', '1'))).toBe(false);
  expect(isBuiltAfter(() => write('a.ts', '2'))).toBe(true);
  expect(isBuiltAfter(() => write('b.ts', ''))).toBe(true);
  expect(isBuiltAfter(() => renameSync(join(sources, 'b.ts'), join(sources, 'c.ts')))).toBe(true);
});
