import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { slowDown } from './runner/slow-down';
import { keepResponses, type Visit, visit } from './runner/visit';
import { withBrowser } from './runner/with-browser';

const BRANCH = '/browse/branches/1';
const CUSTOMER = `${BRANCH}/customers/1`;

interface Screen {
  name: string;
  address: string;
  /** The budgets: until the last figure is there, of one block of work, and of requests that wait for one another. */
  seconds: number;
  blockSeconds?: number;
  requestsInARow?: number;
}

const SCREENS: readonly Screen[] = [
  { name: 'List of plans', address: `${BRANCH}/job-production-plans`, seconds: 5 },
  { name: 'Ticket Monitoring', address: `${BRANCH}/monitor/material-transaction-monitoring`, seconds: 8 },
  { name: 'Driver Movement', address: `${BRANCH}/monitor/driver-movement-report`, seconds: 30 },
  { name: 'Crew board', address: `${CUSTOMER}/the-board`, seconds: 15 },
  // It asks for one plan at a time, since each brings a whole crew.
  { name: 'Crew calendar', address: `${CUSTOMER}/crew-calendar`, seconds: 25, requestsInARow: 40 },
  { name: 'Check-In Rundown', address: `${BRANCH}/checkin-rundown`, seconds: 12 },
];

/** A day of 150 plans and 2,000 tickets, until its last figure is there: on a slow line, with a slow processor. */
export function measure(): Promise<Figure[]> {
  return withBrowser(
    async (bench) => {
      keepResponses(bench);
      const { page, url } = bench;

      /** The bell counts some seconds after the start, and would pass for a part of the screen. */
      async function openTab() {
        const tab = await page.context().newPage();
        await tab.goto(`${url}/#/monitor`);
        await tab.getByRole('button', { name: /^Notifications: / }).waitFor({ timeout: 120_000 });
        return tab;
      }

      async function visitOnce(tab: Page, address: string) {
        const seen = await visit(tab, `${url}/#${address}`);
        await tab.close();
        return seen;
      }

      const figures: Figure[] = [];
      for (const { name, address, seconds, blockSeconds = 1, requestsInARow = 10 } of SCREENS) {
        const [first, ...pairOfTabs] = await Promise.all([openTab(), openTab(), openTab()]);
        await visitOnce(first, address);

        // Of a pair the quicker visit counts: whatever else the machine does can only slow one down.
        const pair: Visit[] = [];
        for (const tab of pairOfTabs) {
          await slowDown(tab);
          pair.push(await visitOnce(tab, address));
        }
        const least = (key: keyof Visit) => Math.min(...pair.map((seen) => seen[key]));

        figures.push(
          { name: `${name}: last figure`, value: least('seconds'), budget: seconds, unit: 's' },
          { name: `${name}: longest block`, value: least('longestBlock'), budget: blockSeconds, unit: 's' },
          {
            name: `${name}: requests that wait for one another`,
            value: least('requestsInARow'),
            budget: requestsInARow,
            unit: 'requests',
          },
        );
      }
      return figures;
    },
    { as: 'admin', scale: 'busy' },
  );
}
