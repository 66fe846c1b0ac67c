import { range } from '@lib/lists/range';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

const RUNS = 5;
const PANE_ROW = 'nav[aria-label="Equipment"] li';

export function measure(): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo: { db } }) => {
      const times: number[] = [];

      for (const count of [100, 1000]) {
        const organization = db.add('customers', { 'company-name': `Fleet of ${count}`, broker: 1 });
        const [first] = range(1, count).map((number) =>
          db.add('equipments', {
            organization,
            nickname: `Machine ${number}`,
            'equipment-classification': 3 + (number % 4),
          }),
        );
        const runs: number[] = [];

        for (let run = 0; run < RUNS; run++) {
          await page.goto('about:blank');
          await page.goto(`${url}/#/browse/branches/1/customers/${organization.id}/equipments/${first?.id}`);
          runs.push(await timeFromAnswerToRows(page));
        }
        times.push(medianWithZeros(runs));
      }

      const [hundred = 0, thousand = 0] = times;
      return [
        {
          name: 'From the answer to a screenful of 1,000 pieces, against 100',
          value: thousand / hundred,
          budget: 2,
          unit: 'times',
        },
      ];
    },
    { as: 'admin' },
  );
}

async function timeFromAnswerToRows(page: Page): Promise<number> {
  const time = await page.waitForFunction((row) => {
    if (!document.querySelector(row)) return false;

    const answers = performance
      .getEntriesByType('resource')
      .filter(({ name }) => name.includes('/v1/equipments?'));
    return performance.now() - Math.max(...answers.map(({ startTime, duration }) => startTime + duration));
  }, PANE_ROW);

  return Number(await time.jsonValue());
}
