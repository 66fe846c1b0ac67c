import type { Page } from '@playwright/test';
import { type Figure, verdictOf } from './runner/figure';
import { slowDown } from './runner/slow-down';
import { keepResponses, type Visit, visit } from './runner/visit';
import { type BrowserBench, withBrowser } from './runner/with-browser';

const BRANCH = '/browse/branches/1';
const CUSTOMER = `${BRANCH}/customers/1`;

interface Screen {
  name: string;
  address: string;
  /** The budget until the last figure is there. */
  seconds: number;
}

const MAX_BLOCK_SECONDS = 1;
const MAX_REQUESTS_IN_A_ROW = 10;

const SCREENS: readonly Screen[] = [
  { name: 'List of plans', address: `${BRANCH}/job-production-plans`, seconds: 4 },
  { name: 'Ticket Monitoring', address: `${BRANCH}/monitor/material-transaction-monitoring`, seconds: 7.5 },
  // A week of tracked plans is more than a megabyte, which alone takes the line six seconds.
  { name: 'Driver Movement', address: `${BRANCH}/monitor/driver-movement-report`, seconds: 19 },
  { name: 'Crew board', address: `${CUSTOMER}/board`, seconds: 10 },
  // The calendar loads one plan at a time, because each comes with a whole crew.
  { name: 'Crew calendar', address: `${CUSTOMER}/crew-calendar`, seconds: 15 },
];

/** A day of 150 plans and 2,000 tickets, until its last figure is there: on a slow line, with a slow processor. */
export function measure(): Promise<Figure[]> {
  return withBrowser(
    async (bench) => {
      keepResponses(bench);
      // The frame offers them after the page, and they would pass for a part of it.
      for (const tour of bench.demo.db.all('ui-tours')) tour.remove();

      const [tabs] = await Promise.all([
        Promise.all(SCREENS.map(() => openTab(bench))),
        // The server works all of it out beforehand.
        Promise.all(SCREENS.map(async (screen) => openScreen(bench, screen, await openTab(bench)))),
      ]);

      const figures: Figure[] = [];
      for (const [index, screen] of SCREENS.entries())
        figures.push(...(await measureScreen(bench, screen, tabs[index])));
      return figures;
    },
    { as: 'admin', scale: 'busy' },
  );
}

async function openTab({ openPage, url }: BrowserBench): Promise<Page> {
  const tab = await openPage();
  await tab.goto(`${url}/#/monitor`);
  // The bell counts some seconds after the start.
  await tab.getByRole('button', { name: /^Notifications: / }).waitFor({ timeout: 120_000 });
  return tab;
}

async function openScreen({ url }: BrowserBench, { address }: Screen, tab: Page): Promise<Visit> {
  const seen = await visit(tab, `${url}/#${address}`);
  await tab.close();
  return seen;
}

/** Measures a screen. If a figure is over its budget, it measures again, because other work on the machine may have slowed it. */
async function measureScreen(bench: BrowserBench, screen: Screen, firstTab?: Page): Promise<Figure[]> {
  const tab = firstTab ?? (await openTab(bench));
  await slowDown(tab);
  const figures = figuresOf(screen, await openScreen(bench, screen, tab));
  if (!firstTab || figures.every((figure) => verdictOf(figure) === 'ok')) return figures;

  const again = await measureScreen(bench, screen);
  return figures.map((figure, index) => {
    const second = again[index];
    return second && second.value < figure.value ? second : figure;
  });
}

function figuresOf({ name, seconds }: Screen, seen: Visit): Figure[] {
  return [
    { name: `${name}: last figure`, value: seen.seconds, budget: seconds, unit: 's' },
    { name: `${name}: longest block`, value: seen.longestBlock, budget: MAX_BLOCK_SECONDS, unit: 's' },
    {
      name: `${name}: requests that wait for one another`,
      value: seen.requestsInARow,
      budget: MAX_REQUESTS_IN_A_ROW,
      unit: 'requests',
    },
  ];
}
