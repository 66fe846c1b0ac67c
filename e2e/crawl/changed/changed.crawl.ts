// After anything changes on the server, an open screen that was refreshed or has polled shows what a new one shows.
import { seededCompany } from '@testing/seeded-company';
import { expect, inject, it } from 'vitest';
import { chosenFrom } from '../crawl-options';
import { listScreens } from '../list-screens';
import { hintFor, planVisit } from '../plan-visit';
import { DIFFERING } from './differing';
import { type Difference, type Made, visitAfterChanges } from './visit-after-changes';

declare module 'vitest' {
  interface ProvidedContext {
    share: { index: number; count: number };
  }
}

/** They hold what the user is about to change, or show one record and ask. */
const IS_FORM = /\.(new|edit|destroy|delete|search)$/;

const MOST_REPORTS = 5;

const { index: worker, count: workerCount } = inject('share');
const company = seededCompany();

const screens = chosenFrom(listScreens()).filter(({ name, isRepeat }) => {
  const { skip, isSignedOut } = hintFor(name, company.crawlHints);
  return !isRepeat && !skip && !isSignedOut && !IS_FORM.test(name);
});

for (const screen of screens.filter((_, index) => index % workerCount === worker)) {
  it(`changed: ${screen.name}`, async ({ annotate }) => {
    const { address, rows } = planVisit(screen, company.db, company.crawlHints);
    const visit = { address, company, kept: rows.map(({ handle }) => handle) };

    const { made, differences } = await visitAfterChanges(visit);
    const reason = DIFFERING[screen.name];
    if (reason) {
      await annotate(differences.length > 0 ? reason : 'It differs no longer: take it out of DIFFERING');
      return;
    }
    if (differences.length === 0) return;

    // Each change alone, to name those that the screen does not follow.
    const reports: string[] = [];
    for (const only of made) {
      if (reports.length === MOST_REPORTS) break;

      const alone = await visitAfterChanges({ ...visit, only });
      if (alone.differences.length > 0) reports.push(report([only], alone.differences));
    }

    expect.fail([address, ...(reports.length > 0 ? reports : [report(made, differences)])].join('\n'));
  });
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
