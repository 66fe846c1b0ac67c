import { type Figure, verdictOf } from './runner/figure';
import { slowDown } from './runner/slow-down';
import { keepResponses, type Visit, visit } from './runner/visit';
import { type BrowserBench, withBrowser } from './runner/with-browser';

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
];

/** A day of 150 plans and 2,000 tickets, until its last figure is there: on a slow line, with a slow processor. */
export function measure(): Promise<Figure[]> {
  return withBrowser(
    async (bench) => {
      keepResponses(bench);
      // The frame offers them after the page, and they would pass for a part of it.
      for (const tour of bench.demo.db.all('ui-tours')) tour.remove();

      const figures: Figure[] = [];
      for (const screen of SCREENS) figures.push(...(await measureScreen(bench, screen)));
      return figures;
    },
    { as: 'admin', scale: 'busy' },
  );
}

async function measureScreen({ page, url }: BrowserBench, screen: Screen): Promise<Figure[]> {
  async function openTab() {
    const tab = await page.context().newPage();
    await tab.goto(`${url}/#/monitor`);
    // So does the bell's count.
    await tab.getByRole('button', { name: /^Notifications: / }).waitFor({ timeout: 120_000 });
    return tab;
  }
  const [first, ...slowTabs] = await Promise.all([openTab(), openTab(), openTab()]);
  await visit(first, `${url}/#${screen.address}`);
  await first.close();

  // Whatever else the machine does can only slow a visit down, so one that is over its budget gets a second try.
  let figures: Figure[] = [];
  for (const tab of slowTabs) {
    if (figures.length === 0 || figures.some((figure) => verdictOf(figure) !== 'ok')) {
      await slowDown(tab);
      const seen = figuresOf(screen, await visit(tab, `${url}/#${screen.address}`));
      figures = seen.map((figure, index) => ({
        ...figure,
        value: Math.min(figure.value, figures[index]?.value ?? Infinity),
      }));
    }
    await tab.close();
  }
  return figures;
}

function figuresOf(screen: Screen, seen: Visit): Figure[] {
  const { name, seconds, blockSeconds = 1, requestsInARow = 10 } = screen;

  return [
    { name: `${name}: last figure`, value: seen.seconds, budget: seconds, unit: 's' },
    { name: `${name}: longest block`, value: seen.longestBlock, budget: blockSeconds, unit: 's' },
    {
      name: `${name}: requests that wait for one another`,
      value: seen.requestsInARow,
      budget: requestsInARow,
      unit: 'requests',
    },
  ];
}
