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

/** Each line, in a file of its own, and the rule of `scripts/lint` that must refuse it. */
const LINES: [source: string, rule?: string][] = [
  ['export const form = { submit: (values) => saveValues(craft ?? blank(), values) };', 'silent-mistakes'],
  ['export const form = { *submit(values) { yield* saveValues(craft, values); } };', 'silent-mistakes'],
  ["export const form = { submit: (values) => saveValues(store.create('craft'), values) };"],
  ['export const form = { submit: () => void save() };', 'silent-mistakes'],
  ['export const form = { submit: () => trySave(craft) };', 'silent-mistakes'],
  ['export const form = { *submit() { yield* trySave(craft); } };', 'silent-mistakes'],
  [
    'export const form = { *submit() { yield* saveValues(a, { b }); yield* a.reload(); } };',
    'silent-mistakes',
  ],
  ['export const form = { *submit() { yield* a.reload(); yield* saveValues(a, { b }); } };'],
  ['export const form = { *submit() { yield* followUp(site, () => site.reload()); } };'],
  ['export const form = { *submit() { if (!(yield* confirm.ask({}))) return; } };', 'silent-mistakes'],
  ['export const form = { *beforeValidate() { if (!(yield* mayGoOn())) return; } };', 'silent-mistakes'],
  ['export const form = { *beforeValidate() { if (isNew) return; return yield* mayGoOn(); } };'],
  ["export function useA() { return useFormValues({ name: site.value?.name ?? '' }); }", 'silent-mistakes'],
  ["export const craft = store.create('craft', { name }).save();", 'silent-mistakes'],
  ["export const List = () => <ul>{store.peekAll('trailer').map(rowOf)}</ul>;", 'silent-mistakes'],
  ['export const isSame = plan.startAt === startAt;', 'silent-mistakes'],
  ["export const day = formatDay(startOn, 'yyyy-MM-dd');", 'silent-mistakes'],
  ['export const Refusal = () => <p>{error.detail}</p>;', 'silent-mistakes'],
  ['export const Box = () => <p className="p-2 bg-gray-100" />;', 'silent-mistakes'],
  ['export const Box = () => <p className="p-2 bg-sunken" />;'],
  ["export const List = () => <ul>{load.value?.length ? rows : 'None'}</ul>;", 'silent-mistakes'],
  ['export const List = () => <ul>{load.value?.length ? rows : null}</ul>;'],
  [
    'export const useA = () => useTask(function* () { yield* trySave(a); yield* trySave(b); });',
    'silent-mistakes',
  ],
  [
    'export const useA = () => useTask(function* () { if (a) return yield* trySave(a); yield* trySave(b); });',
  ],
  ['export class A { async load() { return this.loadTask.perform(); } }', 'silent-mistakes'],
  ['export function* load() { try { yield* a(); } finally { yield* b(); } }', 'silent-mistakes'],
  ['export class A { @tracked accessor rows: Row[] = []; }', 'silent-mistakes'],
  ['export class A { @tracked accessor rows: Row[] | null = null; }', 'silent-mistakes'],
  ['export class A { @tracked accessor ids: Set<string> = new Set(); }', 'silent-mistakes'],
  ['export class A { @tracked accessor rows: readonly Row[] = []; }'],

  ['export const run = saveValues(plan, { startOn });', 'lone-changes'],
  ['export const run = trySave(this.props.plan, { jobSiteId });', 'lone-changes'],
  ['export const run = saveValues(plan, { notes });'],
  ['export const run = saveValues(material, { materialSite });', 'lone-changes'],
  ['export const run = saveValues(plannedShift, { cancelledAt });', 'lone-changes'],
  ['export const run = saveValues(shift, { startAt });', 'lone-changes'],
  ['export const run = saveValues(linedUp, { truckerId });', 'lone-changes'],
  ["export const run = saveValues(ticket, { status: 'accepted' });", 'lone-changes'],
  ['export const run = saveValues(ticket, { tenderJobScheduleShiftId });', 'lone-changes'],
  ['export function* fill() { yield* trySave(requirement, { resourceId }); }', 'lone-changes'],
  [
    'export function* fill() { if (yield* mayChangeHolder(requirement, id)) yield* trySave(requirement, { resourceId: id }); }',
  ],
  ["export const dispatch = store.create('lineup-dispatch');", 'lone-changes'],
];
for (const [index, line] of LINES.entries()) SAMPLES[`src/features/area/c/line-${index}.tsx`] = line;

it('lint refuses a forgotten yield*, imports across the lines, cycles and our own rules', () => {
  const project = mkdtempSync(join(tmpdir(), 'lint-'));
  onTestFinished(() => rmSync(project, { recursive: true }));

  for (const path of [
    '.oxlintrc.json',
    '.oxlintrc.generated.json',
    'tsconfig.json',
    'scripts/lint',
    'src/core',
  ])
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
