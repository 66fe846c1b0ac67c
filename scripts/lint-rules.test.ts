import { spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { expect, it, onTestFinished } from 'vitest';

const waiting = (wait: string) => `
  import { sleep } from '@core/tasks/waits';
  export function* work() { ${wait}; }`;

/** Each file, and the rule that must refuse it. */
const SAMPLES: Record<string, [source: string, rule?: string]> = {
  'src/lib/waits.ts': [waiting('yield* sleep(1)')],
  'src/lib/forgets-to-wait.ts': [waiting('sleep(1)'), 'no-floating-promises'],
  'src/lib/against-the-layers.ts': [
    "export { a } from '@features/area/a/screens/a';",
    'no-restricted-imports',
  ],
  'src/features/area/a/screens/a.ts': ['export const a = 1;'],
  'src/features/area/b/by-alias.ts': [
    "export { a } from '@features/area/a/screens/a';",
    'no-restricted-imports',
  ],
  'src/features/area/b/by-path.ts': ["export { a } from '../a/screens/a';", 'no-restricted-imports'],
  'src/features/area/a/rows/own-screen.ts': ["export { a } from '../screens/a';"],
  'src/lib/hen.ts': ["import { egg } from '@lib/egg'; export const hen = (): unknown => egg;", 'no-cycle'],
  'src/lib/egg.ts': ["import { hen } from './hen'; export const egg = (): unknown => hen;", 'no-cycle'],
};

it('lint refuses a forgotten yield*, imports across the lines, and cycles', () => {
  const project = mkdtempSync(join(tmpdir(), 'lint-'));
  onTestFinished(() => rmSync(project, { recursive: true }));

  for (const path of ['.oxlintrc.json', '.oxlintrc.generated.json', 'tsconfig.json', 'src/core'])
    cpSync(path, join(project, path), { recursive: true });
  symlinkSync(resolve('node_modules'), join(project, 'node_modules'));

  for (const [path, [source]] of Object.entries(SAMPLES)) {
    mkdirSync(dirname(join(project, path)), { recursive: true });
    writeFileSync(join(project, path), source);
  }

  const options = ['--type-aware', '--format=json', ...Object.keys(SAMPLES)];
  const { stdout } = spawnSync('node_modules/.bin/oxlint', options, { cwd: project, encoding: 'utf8' });
  const { diagnostics }: { diagnostics: { filename: string; code: string }[] } = JSON.parse(stdout);

  const found = diagnostics.map(({ filename, code }) => `${filename} ${code.replaceAll(/.*\(|\)/g, '')}`);
  const expected = Object.entries(SAMPLES).flatMap(([path, [, rule]]) => (rule ? [`${path} ${rule}`] : []));
  expect(new Set(found)).toEqual(new Set(expected));
});
