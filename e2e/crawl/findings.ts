import type { LoggedRequest } from '@demo/server/demo-server';
import { expect, test } from '@playwright/test';
import { crawlOptions } from './crawl-options';
import { SESSION_REQUEST } from './session-requests';

/** A line that `npm run crawl` prints under this visit. */
export function note(description: string): void {
  test.info().annotations.push({ type: 'note', description });
}

const OF_THE_SESSION = new RegExp(`^/v1/(${SESSION_REQUEST})`);
const notedBefore = new Set<string>();

/** Notes the requests of a visit. Those of the session, which every screen makes, are noted only once. */
export function noteRequests(requests: readonly LoggedRequest[]): void {
  for (const { method, address, body, status = 'no response' } of requests) {
    if (method === 'GET' && OF_THE_SESSION.test(address) && notedBefore.has(address)) continue;
    notedBefore.add(address);

    const sent = body === undefined ? '' : ` ${JSON.stringify(body)}`;
    note(`${method} ${address}${sent}${status === 200 ? '' : ` (${status})`}`);
  }
}

/**
 * After a failed test Playwright starts a new worker, browser and seed, which costs as much as ten visits. So where the
 * crawl has its own report, the test only hands over its problems, and the report fails the run.
 */
export function failOn(problems: readonly string[], address?: string): void {
  if (!crawlOptions.hasOwnReport) return expect(problems, address).toEqual([]);

  for (const description of problems) test.info().annotations.push({ type: 'problem', description });
}
