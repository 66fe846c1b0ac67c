/*
 * Measures what a user waits for and what the client fetches: times to the sign-in form and to the
 * list of plans on a throttled page, then counts of files and requests without throttling. Each
 * part gets a browser of its own, so nothing cached by one helps the next. The parts run one after
 * another and do not compete for the processor.
 */
import type { Page } from '@playwright/test';
import type { Figure } from './runner/figure';
import { slowDown } from './runner/slow-down';
import { type BrowserBench, withBrowser } from './runner/with-browser';

/** The form looks some things up only after a pause. */
const FORM_SETTLES_MS = 5000;

const PLANS = '/browse/branches/1/job-production-plans';

/** A phone in a gravel pit: what a user waits for from a cold start, without a cache. */
export async function measure(): Promise<Figure[]> {
  return [
    ...(await withBrowser(measureSignIn)),
    ...(await withBrowser(measureColdStart, { as: 'admin' })),
    ...(await withBrowser(measurePlans, { as: 'admin' })),
  ];
}

async function measureSignIn({ page, url }: BrowserBench): Promise<Figure[]> {
  await slowDown(page);
  // Returns as soon as the navigation is committed, which leaves the end of the measurement to the
  // wait for the text box. By default it would wait for the load event as well.
  await page.goto(`${url}/#/login`, { waitUntil: 'commit' });
  await page.getByRole('textbox').waitFor();

  // Both times count from the start of the navigation. Without a paint entry the value is NaN,
  // which `verdictOf` calls VOID.
  const [firstPaint, usable] = await page.evaluate(
    () =>
      [
        performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN,
        performance.now(),
      ] as const,
  );

  return [
    {
      name: 'Blank page on a slow line and a slow processor',
      value: firstPaint / 1000,
      budget: 1.5,
      unit: 's',
    },
    { name: 'Wait for the sign-in form there', value: usable / 1000, budget: 6, unit: 's' },
  ];
}

async function measureColdStart({ page, url }: BrowserBench): Promise<Figure[]> {
  await page.setViewportSize({ width: 390, height: 844 });
  await slowDown(page);
  await page.goto(`${url}/#${PLANS}`, { waitUntil: 'commit' });
  await page.locator('[data-plan]').first().waitFor();

  // `transferSize` is what came over the line, so compressed scripts count at their compressed
  // size, plus headers. The budget of 650 KB is 665,600 bytes.
  const [shownAt, scriptBytes] = await page.evaluate(() => {
    const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    const scripts = files.filter(({ name }) => name.endsWith('.js'));
    return [performance.now(), scripts.reduce((total, { transferSize }) => total + transferSize, 0)] as const;
  });

  return [
    { name: 'Wait for the list of plans there', value: shownAt / 1000, budget: 6.5, unit: 's' },
    { name: 'Scripts that it takes, compressed', value: scriptBytes / 1024, budget: 650, unit: 'KB' },
  ];
}

async function measurePlans({ page, url, demo }: BrowserBench): Promise<Figure[]> {
  // Has to listen before the first navigation, or the earliest scripts would be left out of the
  // count.
  const requests = watch(page);

  await page.goto(`${url}/#${PLANS}`);
  await page.locator('[data-plan]').first().waitFor();
  // The first plan can appear while files are still being fetched, and those belong to the count
  // too.
  await page.waitForLoadState('networkidle');
  const [scripts, fonts] = [requests.to(/\.js$/), requests.to(/latin-wght-normal.*woff2/)];

  const [plan] = demo.db.where('job-production-plans', { customer: 1, 'start-on': demo.db.calendar.today });
  // Leaves the client, so that the next address loads the document anew instead of only changing
  // the part after the "#". Forgetting comes after that, which keeps the list's requests out of
  // the form's count.
  await page.goto('about:blank');
  requests.forget();

  await page.goto(`${url}/#/browse/branches/1/customers/1/job-production-plans/${plan?.id}/edit`);
  await page.getByRole('textbox', { name: 'Job name' }).waitFor();
  await page.waitForTimeout(FORM_SETTLES_MS);
  // The frame looks for a tour once in a session, when the page has come.
  const ofTheForm = requests.to(/\/v1\/(?!ui-tours)/);

  // Requests are the same only if method, address and body all agree. Three requests of which two
  // are the same give 3 - 2 = 1, over the budget of 0.
  return [
    {
      name: 'Script files from a cold start to the list of plans',
      value: scripts.length,
      budget: 35,
      unit: 'files',
    },
    { name: 'Fetches of the font', value: fonts.length, budget: 1, unit: 'fetches' },
    { name: 'Requests on opening the form of a plan', value: ofTheForm.length, budget: 25, unit: 'requests' },
    {
      name: 'Of these, asked for twice',
      value: ofTheForm.length - new Set(ofTheForm).size,
      budget: 0,
      unit: 'requests',
    },
  ];
}

function watch(page: Page) {
  let seen: string[] = [];
  page.on('request', (request) => {
    // Preflights are left out, as they would add to the counts. A request without a body leaves a
    // space at the end, and unless it is trimmed, a pattern such as /\.js$/ would not match.
    if (request.method() !== 'OPTIONS')
      seen.push([request.method(), request.url(), request.postData()].join(' ').trim());
  });

  return {
    to: (address: RegExp) => seen.filter((request) => address.test(request)),
    forget: () => void (seen = []),
  };
}
