// The server fails after sign-in. Each screen must say so and offer a retry, and none may pass a failure off as "nothing here".
import type { Fault } from '@demo/server/faults';
import { expect, type Locator, type Page } from '@playwright/test';
import { SERVER_FAILURE } from '../harness/page-watcher';
import { photograph } from './at-each-width';
import { crawl, type Stop } from './crawl';
import { NOTIFICATION_REQUEST, SESSION_REQUEST } from './session-requests';

// Were the session's requests to fail too, every screen would be hidden behind the same one failure.
const ALL_BUT_THE_SESSION = new RegExp(`^/v1/(?!${SESSION_REQUEST})`);
const ALL_BUT_SINGLE_RECORDS = new RegExp(String.raw`^/v1/(?!${SESSION_REQUEST}|[\w-]+/\d+(\?|$))`);
const LISTS = new RegExp(String.raw`^/v1/(?!${SESSION_REQUEST}|[\w-]+/\d+\b)`);

const RELATIONSHIP = /^\/v1\/[\w-]+\/\d+\/([\w-]+)/;

/** A peek at one row, to see whether a name is taken or a phone is sending. Its failure is not worth a message. */
const PEEK = /page\[limit\]=1(&|$)|filter\[not-id\]/;

/** The requests of `AlsoWaiting`. Its line is left out if its request fails. */
const ALSO_WAITING = /&fields\[[\w-]+\]=[\w-]+&sort=[\w-]+&page\[limit\]=100$/;

/** On a slow machine they are counted while the server still fails, and no button on the page asks for them again. */
const NOTIFICATIONS = new RegExp(`^/v1/(${NOTIFICATION_REQUEST})`);

const MAX_RETRIES = 40;

// No response arrives, so each screen has to show a failure.
crawl('dropping', {
  inspect: (stop) => openWhileFailing(stop, { path: ALL_BUT_THE_SESSION, drop: true }),
});

// A screen's record arrives but no query or relationship does, which reaches its panels. Then the server recovers,
// and is so busy at first that it turns some requests away.
crawl('failing', {
  async inspect(stop) {
    const { page, watcher } = stop.tab;
    const { faults } = stop.demo;

    const problems = await openWhileFailing(stop, { path: ALL_BUT_SINGLE_RECORDS, status: 500 });
    const emptyWhileFailing = await emptyStates(page);
    faults.clear();

    // A screen that needs a relationship has drawn no panel yet, so the relationships recover first.
    if (failedRequests(stop).some((address) => RELATIONSHIP.test(address))) {
      faults.add({ path: LISTS, status: 500 });
      await retryButtons(page).evaluateAll((buttons: HTMLElement[]) =>
        buttons.forEach((each) => each.click()),
      );

      problems.push(...(await watcher.problems()));
      emptyWhileFailing.push(...(await emptyStates(page)));
      faults.clear();
    }

    faults.add({ method: 'GET', path: LISTS, status: 429, times: 1 });
    faults.add({ method: 'GET', path: LISTS, status: 503, times: 1 });
    for (let retries = 0; retries < MAX_RETRIES && (await retryButtons(page).count()) > 0; retries++) {
      await retryButtons(page).evaluateAll(([first]: HTMLElement[]) => first?.click());
      problems.push(...(await watcher.problems()));
    }

    // A load that pauses for a whole second first sets out after the page has seemed at rest.
    await expect
      .poll(() => neverRepeated(stop))
      .toEqual([])
      .catch(() => {});

    const stuck = await retryButtons(page).locator('xpath=../..').allInnerTexts();
    const trulyEmpty = await emptyStates(page);
    const untrue = emptyWhileFailing.filter((text) => !trulyEmpty.includes(text));

    return [
      ...problems,
      ...stuck.map((text) => `Trying again does not help: ${text}`),
      ...untrue.map((text) => `A failure shows as "${text}"`),
      ...neverRepeated(stop).map((address) => `No retry asks again for ${address}`),
    ];
  },
});

async function openWhileFailing(stop: Stop, fault: Fault): Promise<string[]> {
  const { tab, demo, visit } = stop;

  demo.faults.add(fault);
  tab.watcher.expected = { ...visit.hint, isServerFailing: true };
  await stop.start();

  const problems = await tab.watcher.problems();
  if (stop.isOnShow) await photograph(tab.page, stop.pictureName);

  const [failed] = failedRequests(stop);
  if (!failed) return problems;

  const message = tab.page.getByText(SERVER_FAILURE).filter({ visible: true });
  if (!(await shows(message))) problems.push(`It does not say that ${failed} failed`);
  else if (!(await shows(retryButtons(tab.page)))) problems.push(`It offers no retry for ${failed}`);

  return problems;
}

/** The addresses whose failure the user must hear of. A dropped request never gets a status. */
function failedRequests({ demo, visit }: Stop): string[] {
  return demo.requests
    .filter(({ status = 500 }) => status === 500)
    .map(({ address }) => address)
    .filter((address) => [PEEK, ALSO_WAITING, NOTIFICATIONS].every((passedOver) => !passedOver.test(address)))
    .filter((address) => !visit.hint.optionalRequests?.test(address));
}

/** Returns the requests of panels that were never tried again. Another panel's message and retry must not hide that. */
function neverRepeated(stop: Stop): string[] {
  const succeeded = stop.demo.requests
    .filter(({ status }) => status && status < 400)
    .map(({ address }) => address);

  // A retry may ask for a smaller page or a later instant, and a relationship may come with another response.
  const kindOf = (address: string) => address.replaceAll(/=[^&]*/g, '');
  const includesOf = (address: string) => /include=([^&]*)/.exec(address)?.[1]?.split(/[,.]/) ?? [];

  const isMadeUpFor = (failed: string) =>
    succeeded.some(
      (address) =>
        kindOf(address) === kindOf(failed) ||
        includesOf(address).includes(RELATIONSHIP.exec(failed)?.[1] ?? '?'),
    );

  return [...new Set(failedRequests(stop))].filter((address) => !isMadeUpFor(address));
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
