import { setTimeout } from 'node:timers/promises';
import type { RouteHint } from '@demo/engine/crawl-hints';
import { uniq } from '@lib/lists/uniq';
import type { Page, Request } from '@playwright/test';

const BUSY =
  '[data-transitioning], [data-opening], [data-pausing], .animate-spin, [aria-busy="true"], [role="progressbar"]:not([aria-valuenow])';
const LEAKED_VALUE = /\bundefined\b|\bNaN\b|\[object Object\]|Invalid Date/g;

/** How the demo server's faults read, on the page or in the console. */
export const SERVER_FAILURE = /told to fail|could not be reached|net::ERR_CONTENT_LENGTH_MISMATCH/;

/** Broken, or busy. */
const FAILURES = [500, 429, 503];

const QUIET_MS = 150;
const PATIENCE_MS = 30_000;

interface Expected extends Pick<RouteHint, 'expectedStatuses' | 'expectedReport'> {
  /** The server has been told to fail, so failed requests, their reports and failure views are in order. */
  isServerFailing?: boolean;
}

/** Collects all errors of a page. Make it before the page is opened. */
export class PageWatcher {
  readonly #problems: string[] = [];
  readonly #openRequests = new Set<Request>();
  #requestCount = 0;

  constructor(
    private readonly page: Page,
    public expected: Expected = {},
  ) {
    page.on('pageerror', (error) => this.#problems.push(`Uncaught: ${error.stack ?? error.message}`));

    page.on('console', (message) => {
      const { expectedReport, isServerFailing } = this.expected;
      if (expectedReport && message.text().startsWith(expectedReport)) return;
      if (isServerFailing && SERVER_FAILURE.test(message.text())) return;

      // The browser's own line for a failed response says less than the one below.
      const isAboutResponse = message.text().includes('the server responded with a status');
      if (message.type() === 'error' && !isAboutResponse) this.#problems.push(`Console: ${message.text()}`);
    });

    page.on('response', async (response) => {
      const { expectedStatuses = [], isServerFailing } = this.expected;
      if (response.status() < 400 || expectedStatuses.includes(response.status())) return;
      if (isServerFailing && FAILURES.includes(response.status())) return;

      const text = await response.text().catch(() => '');
      this.#problems.push(`${response.status()} for ${decodeURI(response.url())}: ${text.slice(0, 300)}`);
    });

    page.on('request', (request) => {
      this.#requestCount += 1;
      this.#openRequests.add(request);
    });
    page.on('requestfinished', (request) => this.#openRequests.delete(request));
    page.on('requestfailed', (request) => this.#openRequests.delete(request));
  }

  /** Waits until the page has come to rest, then returns what is wrong with it and what went wrong since the last call. */
  async problems(): Promise<string[]> {
    const signOfWork = await this.#waitForRest();

    const { boundaries, shown } = await this.page.evaluate(() => {
      const failures = document.querySelectorAll<HTMLElement>('[data-error-boundary]');
      const fields = document.querySelectorAll<HTMLInputElement>('input:not([type="hidden"]), textarea');
      const values = Array.from(fields, (field) => field.value);

      return {
        boundaries: Array.from(failures, (failure) => failure.innerText),
        shown: [document.title, document.body.innerText, ...values].join('\n'),
      };
    });

    const failures = boundaries.filter(
      (text) => !(this.expected.isServerFailing && SERVER_FAILURE.test(text)),
    );

    return [
      ...uniq(this.#problems.splice(0)),
      ...(signOfWork ? [signOfWork] : []),
      ...failures.map((text) => `Error boundary: ${text}`),
      ...Array.from(shown.matchAll(LEAKED_VALUE), ({ index }) => `On the page: ${around(shown, index)}`),
    ];
  }

  /** For a client that has been stopped: lets its requests end, and returns what went wrong since the last look. */
  async lastProblems(): Promise<string[]> {
    await this.#requestsEnd(Date.now() + PATIENCE_MS);

    this.#openRequests.clear();
    return uniq(this.#problems.splice(0));
  }

  async #waitForRest(): Promise<string | undefined> {
    const giveUpAt = Date.now() + PATIENCE_MS;

    for (;;) {
      await this.#requestsEnd(giveUpAt);
      const [request] = this.#openRequests;
      if (request) return `Still asking for ${request.url()}`;

      const requestsBefore = this.#requestCount;
      const signOfWork = await this.page
        .evaluate(signOfWorkWithin, { ms: QUIET_MS, busy: BUSY })
        .catch((error: unknown) => {
          // The page is loading anew.
          if (String(error).includes('context was destroyed')) return 'It keeps reloading';
          throw error;
        });
      if (!signOfWork && this.#requestCount === requestsBefore) return undefined;

      if (Date.now() > giveUpAt) return signOfWork ?? 'Requests never stop';
    }
  }

  async #requestsEnd(giveUpAt: number): Promise<void> {
    while (this.#openRequests.size > 0 && Date.now() < giveUpAt) await setTimeout(10);
  }
}

/** Runs in the page. */
async function signOfWorkWithin({ ms, busy }: { ms: number; busy: string }): Promise<string | undefined> {
  const step = 30;

  for (let waited = 0; waited < ms; waited += step) {
    await new Promise((resolve) => window.setTimeout(resolve, step));
    if (document.body.innerText.trim() === '') return 'The page stays blank';

    // Behind a dialog a button, or a field that saves at once, may be waiting for the user's answer.
    const spinner = [...document.querySelectorAll(busy)].find(
      (element) => element.checkVisibility() && !element.closest('[inert] :is(button, output)'),
    );
    if (spinner) return `Never stops loading: ${spinner.outerHTML.slice(0, 200)}`;
  }

  return undefined;
}

function around(text: string, index: number): string {
  const before = text.slice(Math.max(index - 30, 0), index);
  return before.replace(/^.*\n/s, '') + text.slice(index, index + 45).replace(/\n.*$/s, '');
}
