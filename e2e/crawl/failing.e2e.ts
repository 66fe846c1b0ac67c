// The server fails after sign-in. Each screen must say so and offer a retry, and none may pass a failure off as "nothing here".
import type { Locator, Page } from '@playwright/test';
import { SERVER_FAILURE } from '../harness/page-watcher';
import { photograph } from './at-each-width';
import { type Stop, tour } from './tour';

/** Were these to fail too, every screen of an organization would be hidden behind the same one failure. */
const ORGANIZATION_IN_VIEW = [
  String.raw`(brokers|customers|truckers|developers|material-suppliers|users)/\w+(\?|$)`,
  String.raw`brokers\?filter\[id\]`,
  String.raw`[\w-]*memberships\?(?=.*filter\[organization\])(?=.*filter\[user\])`,
].join('|');

const ALL_BUT_THE_ORGANIZATION = new RegExp(`^/v1/(?!${ORGANIZATION_IN_VIEW})`);
const LISTS = new RegExp(String.raw`^/v1/(?!${ORGANIZATION_IN_VIEW}|[\w-]+/\d+\b)`);

/** A peek at one row, to see whether a name is taken or a phone is sending. Its failure is not worth a message. */
const PEEK = /page\[limit\]=1(&|$)|filter\[not-id\]/;

const MAX_RETRIES = 40;

// Nothing arrives, so a screen has nothing at all to show.
tour('dropping', {
  async inspect(stop) {
    stop.demo.faults.clear();
    stop.demo.faults.add({ path: ALL_BUT_THE_ORGANIZATION, drop: true });
    return openWhileFailing(stop);
  },
});

// A screen's record and its relationships arrive but no query does, which reaches its panels. Then the server recovers.
tour('failing', {
  async inspect(stop) {
    const { page, demo, watcher } = stop;

    const recover = demo.faults.add({ path: LISTS, status: 500 });
    const problems = await openWhileFailing(stop);
    const emptyWhileFailing = await emptyStates(page);
    recover();

    for (let retries = 0; retries < MAX_RETRIES && (await retryButtons(page).count()) > 0; retries++) {
      await retryButtons(page).evaluateAll(([first]: HTMLElement[]) => first?.click());
      problems.push(...(await watcher.problems()));
    }
    const stuck = await retryButtons(page).locator('xpath=../..').allInnerTexts();
    problems.push(...stuck.map((text) => `Trying again does not help: ${text}`));

    const trulyEmpty = await emptyStates(page);
    const untrue = emptyWhileFailing.filter((text) => !trulyEmpty.includes(text));
    return [...problems, ...untrue.map((text) => `A failure shows as "${text}"`)];
  },
});

async function openWhileFailing({ page, demo, watcher, visit, open, pictureName }: Stop): Promise<string[]> {
  watcher.expected = { ...visit.hint, isServerFailing: true };
  await open();

  const problems = await watcher.problems();
  await photograph(page, pictureName);

  // A dropped request never gets a status.
  const failed = demo.requests
    .filter(({ status = 500 }) => status === 500)
    .filter(({ address }) => !PEEK.test(address) && !visit.hint.optionalRequests?.test(address));
  if (failed.length === 0) return problems;

  const paths = failed
    .map(({ address }) => address.slice(0, 120))
    .slice(0, 3)
    .join(', ');
  const message = page.getByText(SERVER_FAILURE).filter({ visible: true });

  if (!(await shows(message))) problems.push(`It does not say that ${paths} failed`);
  else if (!(await shows(retryButtons(page)))) problems.push(`It offers no retry for ${paths}`);

  return problems;
}

/** With patience: a request may have set out just as the page seemed at rest. */
function shows(locator: Locator): Promise<boolean> {
  return locator
    .first()
    .waitFor({ timeout: 5000 })
    .then(
      () => true,
      () => false,
    );
}

function retryButtons(page: Page): Locator {
  return page.locator('button:visible', { hasText: /^Try again$/ });
}

function emptyStates(page: Page): Promise<string[]> {
  return page.locator('[data-empty-state]:not([role="alert"] *):visible').allInnerTexts();
}
