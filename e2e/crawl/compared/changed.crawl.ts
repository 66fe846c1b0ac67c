// After anything changes on the server, an open screen that was refreshed or has polled shows what a new one shows. One that is still
// out of date does what it shows, or less.
import { seededCompany } from '@testing/seeded-company';
import { expect, it } from 'vitest';
import { chosenFrom, crawlOptions } from '../crawl-options';
import { listScreens } from '../list-screens';
import { planVisit } from '../plan-visit';
import { ACTS } from './acts';
import { DIFFERING } from './differing';
import { pressAfterChanges, RIVAL_KINDS, type RivalKind } from './press-after-change';
import { isOfWorker, screensOfWorker } from './screens-of-worker';
import { type Difference, KINDS, type Made, visitAfterChanges, type Visited } from './visit-after-changes';

/** Forms hold what the user is about to change, or show one record and ask. */
const IS_FORM = /\.(new|edit|destroy|delete|search)$/;

const MOST_REPORTS = 5;

/** A whole crawl makes one round of changes, and a crawl by name all of them. */
const ROUNDS = crawlOptions.targets?.length ? KINDS.length : 1;

/** For one round; after a failure it also tries each change alone. */
const ROUND_LIMIT_MS = 300_000;

const company = seededCompany();

for (const screen of screensOfWorker(company, (name) => !IS_FORM.test(name))) {
  it(`changed: ${screen.name}`, { timeout: ROUNDS * ROUND_LIMIT_MS }, async ({ annotate }) => {
    const { address, rows } = planVisit(screen, company.db, company.crawlHints);
    const visit = { address, company, kept: rows.map(({ handle }) => handle) };
    const reason = DIFFERING[screen.name];

    for (let round = 0; round < ROUNDS; round++) {
      const { made, differences } = await visitAfterChanges({ ...visit, round });
      if (made.length === 0) return;

      // If only a part of the screen polls, this compares it again after changes of that part alone.
      const polled = made.filter(({ isPolled }) => isPolled);
      if (polled.length > 0 && polled.length < made.length)
        differences.push(...(await visitAfterChanges({ ...visit, only: polled })).differences);

      if (differences.length === 0) continue;
      if (reason) return;

      const reports = await reportsOfEach(visit, made);
      expect.fail([address, ...(reports.length > 0 ? reports : [report(made, differences)])].join('\n'));
    }

    if (reason && ROUNDS === KINDS.length) await annotate('It differs no longer: take it out of DIFFERING');
  });
}

/** A whole crawl lets colleagues do only what leads to the most harm. */
const WORST_KINDS: readonly RivalKind[] = ['same', 'end'];

const screens = chosenFrom(listScreens());

for (const [index, act] of ACTS.entries()) {
  const screen = screens.find(({ name }) => name.endsWith(`.${act.screen}`));
  if (!screen || !isOfWorker(index)) continue;

  it(`changed: ${screen.name}, ${String(act.pressed[0])}`, { timeout: 2 * ROUND_LIMIT_MS }, async () => {
    const { address } = planVisit(screen, company.db, company.crawlHints);
    const faults = await pressAfterChanges({ act, address, company }, ROUNDS > 1 ? RIVAL_KINDS : WORST_KINDS);

    if (faults.length > 0) expect.fail([address, ...faults].join('\n'));
  });
}

/** Makes each change alone, to name those that the screen does not follow. */
async function reportsOfEach(visit: Visited, made: readonly Made[]): Promise<string[]> {
  const reports: string[] = [];

  for (const change of made) {
    if (reports.length === MOST_REPORTS) break;

    const { differences } = await visitAfterChanges({ ...visit, only: [change] });
    if (differences.length > 0) reports.push(report([change], differences));
  }
  return reports;
}

function report(made: readonly Made[], differences: readonly Difference[]): string {
  return [
    ...made.map(({ row, what }) => `${row}: ${what}`),
    ...differences.flatMap(({ after, onlyOld, onlyNew }) => [
      `  ${after}, an open screen differs from a new one:`,
      ...onlyOld.slice(0, 20).map((line) => `    - ${line}`),
      ...onlyNew.slice(0, 20).map((line) => `    + ${line}`),
    ]),
  ].join('\n');
}
