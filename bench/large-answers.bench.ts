/*
 * Checks that what a page asks for grows far less than the data behind it, by comparing 2,000 rows
 * with 50 in requests or bytes. Each scenario says how to add rows, which address shows them and,
 * where needed, what action to measure. The measureGrowth function runs it for both sizes in one
 * browser session, and watch does the counting between an action and the quiet after it. Scenarios
 * run one after another.
 */
import type { Rows } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { Lookups } from '@demo/domains/plans/lookups';
import { range } from '@lib/lists/range';
import type { Page, Request } from '@playwright/test';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

const QUIET_MS = 1500;
const BRANCH = '/browse/branches/1';

/**
 * The prepare function runs twice on the same database, first for 50 and then for 2,000, so it
 * must add records of its own or replace the earlier ones.
 */
interface Scenario {
  name: string;
  /** The resource that is asked for. */
  type: string;
  /**
   * Picks which of the two totals becomes the figure. Bodies are read only for bytes.
   */
  unit: 'requests' | 'bytes';
  /** Adds the rows, and returns the address that shows them. */
  prepare: (db: Rows, count: number) => string;
  /** Waits for what the visit still loads, where a busy page may pause for longer than a quiet one. */
  settle?: (page: Page) => Promise<unknown>;
  /** Does the work to measure. Without it, the visit itself is measured. */
  act?: (page: Page, db: Rows) => Promise<void>;
}

const SCENARIOS: readonly Scenario[] = [
  {
    name: "Requests for a rate's tenders",
    type: 'rates',
    unit: 'requests',
    prepare(db, count) {
      const agreement = db.where('rate-agreements', { buyer: 'Customer|1' })[0];
      const rate = db.add('rates', { rated: agreement, status: 'active', 'price-per-unit': count });
      const tenders = db.all('broker-tenders');
      // The remainder spreads the rates over the existing tenders and starts again at the first
      // when there are more rates than tenders.
      for (const index of range(1, count))
        db.add('rates', {
          rated: tenders[index % tenders.length],
          'parent-rate': rate,
          'price-per-unit': 95,
        });

      return `${BRANCH}/customers/1/rate-agreements/${agreement?.id}/rates/${rate.id}`;
    },
  },
  {
    name: "Requests for tickets once one of the day's plans has other tons",
    type: 'material-transactions',
    unit: 'requests',
    prepare(db, count) {
      // A customer for each size keeps the 50 plans of the first run out of the list of the
      // second.
      const customer = db.add('customers', { 'company-name': `${count} plans`, broker: 1 });
      const lookups = new Lookups();
      for (const index of range(1, count)) {
        const values = { customer, status: 'approved', 'job-number': `${count}-${index}` };
        addPlan(db.get('job-sites', 1), values, undefined, lookups);
      }

      return `${BRANCH}/customers/${customer.id}/monitor/plans`;
    },
    // The last column counts a plan's tickets, and has a dash until they have come.
    settle: (page) =>
      page.waitForFunction(
        () => {
          const counts = [...document.querySelectorAll('tbody td:last-child')];
          return counts.length > 0 && counts.every(({ textContent }) => textContent !== '-');
        },
        undefined,
        { polling: 500, timeout: 120_000 },
      ),
    async act(page, db) {
      const plan = db.all('job-production-plans').at(-1);
      const ticket = db.add('material-transactions', { 'job-production-plan': plan, status: 'accepted' });
      const ton = db.where('unit-of-measures', { name: 'Ton' })[0];
      db.add('material-unit-of-measure-quantities', {
        'material-transaction': ticket,
        'unit-of-measure': ton,
        quantity: 20,
      });

      // The ticket went straight into the database, and leaving the day and returning shows the
      // plans anew. The wait for the empty day matters: without it, the table from before could
      // satisfy the last wait.
      await page.getByRole('button', { name: 'Previous day' }).click();
      await page.getByText('No plans on this day').waitFor();
      await page.getByRole('button', { name: 'Next day' }).click();
      await page.getByRole('table', { name: 'Plans' }).waitFor();
    },
  },
  {
    name: 'Bytes of the list of exports, by the lines of a file',
    type: 'material-transactions-exports',
    unit: 'bytes',
    prepare(db, count) {
      // The body is replaced, not extended, so the second run has 2,000 lines for each file and
      // not 2,050.
      for (const file of db.all('material-transactions-exports'))
        file.set({ body: '"1","10:15","24-100","Binder","21"\r\n'.repeat(count) });

      return `${BRANCH}/material-transactions/formatted-exports`;
    },
  },
];

/** Adds up what a page asks for of one resource, until it has been quiet for a while. */
function watch(page: Page, { type, unit }: Scenario) {
  const asked = { requests: 0, bytes: 0 };
  // Requests of every kind are tracked here, not just those of the scenario's type, because an
  // answer still on its way may lead to further requests for that type.
  const open = new Set<Request>();
  let lastAt = Date.now();

  function end(request: Request) {
    open.delete(request);
    lastAt = Date.now();
  }
  page.on('request', (request) => open.add(request));
  page.on('requestfailed', end);
  page.on('requestfinished', end);
  page.on('response', async (response) => {
    // The question mark limits this to requests for lists, and it keeps a type apart from longer
    // names that begin the same: "material-transactions?" doesn't match
    // "material-transactions-exports?".
    if (!response.url().includes(`/v1/${type}?`)) return;
    asked.requests += 1;
    if (unit === 'bytes') asked.bytes += (await response.body()).length;
  });

  return async function during(act: () => Promise<unknown>) {
    // The totals are reset in place, because the response listener holds on to this same object.
    Object.assign(asked, { requests: 0, bytes: 0 });
    await act();
    // The quiet period starts over when the action ends, so even an action without requests is
    // watched for 1.5 seconds.
    lastAt = Date.now();
    while (open.size > 0 || Date.now() - lastAt < QUIET_MS) await page.waitForTimeout(50);

    // A copy, so that the next reset doesn't wipe the totals of the visit.
    return { ...asked };
  };
}

function measureGrowth(scenario: Scenario): Promise<Figure> {
  const { name, unit, prepare, settle, act } = scenario;

  return withBrowser(
    async ({ page, url, demo: { db } }) => {
      // The listeners are attached once for both sizes. Attaching them inside the loop would count
      // the second size twice.
      const during = watch(page, scenario);
      const amounts: number[] = [];

      for (const count of [50, 2000]) {
        const address = prepare(db, count);
        // Both addresses differ only after the "#", so the blank page is what makes the second
        // visit a full load.
        await page.goto('about:blank');
        const visit = await during(() => page.goto(`${url}/#${address}`));
        await settle?.(page);
        // Where there is an action, its own totals count and those of the visit are dropped.
        // Requests made while settling are in neither.
        amounts.push((act ? await during(() => act(page, db)) : visit)[unit]);
      }

      const [fifty = 0, many = 0] = amounts;
      return { name: `${name}: 2,000 against 50`, value: many / fifty, budget: 2, unit: 'times' };
    },
    { as: 'admin' },
  );
}

export async function measure(): Promise<Figure[]> {
  const figures: Figure[] = [];
  for (const scenario of SCENARIOS) figures.push(await measureGrowth(scenario));
  return figures;
}
