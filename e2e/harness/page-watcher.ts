import type { RouteHint } from '@demo/engine/crawl-hints';
import type { Page, Request } from '@playwright/test';

const BUSY =
  '[data-transitioning], .animate-spin, [aria-busy="true"], [role="progressbar"]:not([aria-valuenow])';
const LEAKED_VALUE = /.{0,30}(\bundefined\b|\bNaN\b|\[object Object\]|Invalid Date).{0,30}/g;

/** How the demo server's faults read, on the page or in the console. */
export const SERVER_FAILURE = /told to fail|could not be reached|net::ERR_CONTENT_LENGTH_MISMATCH/;

const QUIET_MS = 150;
const PATIENCE_MS = 30_000;

interface Expected extends Pick<RouteHint, 'expectedStatuses' | 'expectedReport'> {
  /** The server has been told to fail, so failed requests, their reports and failure views are in order. */
  isServerFailing?: boolean;
}

/** Collects whatever goes wrong on a page. Make it before the page is opened. */
export class PageWatcher {
  readonly #problems: string[] = [];
  readonly #openRequests = new Set<Request>();
  #lastActivityAt = Date.now();

  constructor(
    private readonly page: Page,
    public expected: Expected = {},
  ) {
    page.on('pageerror', (error) => this.#problems.push(`Uncaught: ${error.stack ?? error.message}`));

    page.on('console', (message) => {
      const { expectedReport, isServerFailing } = this.expected;
      if (expectedReport && message.text().startsWith(expectedReport)) return;
      if (isServerFailing && SERVER_FAILURE.test(message.text())) return;

      // The browser's own line for a failed answer says less than the one below.
      const isAboutAnswer = message.text().includes('the server responded with a status');
      if (message.type() === 'error' && !isAboutAnswer) this.#problems.push(`Console: ${message.text()}`);
    });

    page.on('response', async (response) => {
      const { expectedStatuses = [], isServerFailing } = this.expected;
      if (response.status() < 400 || expectedStatuses.includes(response.status())) return;
      if (isServerFailing && response.status() === 500) return;

      const answer = await response.text().catch(() => '');
      this.#problems.push(`${response.status()} for ${decodeURI(response.url())}: ${answer.slice(0, 300)}`);
    });

    page.on('request', (request) => this.#track(request, true));
    page.on('requestfinished', (request) => this.#track(request, false));
    page.on('requestfailed', (request) => this.#track(request, false));
  }

  /** Waits until the page has come to rest, then answers what is wrong with it and what went wrong since the last call. */
  async problems(): Promise<string[]> {
    this.#lastActivityAt = Date.now();
    const restlessness = await this.#waitForRest();

    const boundaries = await this.page.locator('[data-error-boundary]').allInnerTexts();
    const failures = boundaries.filter(
      (text) => !(this.expected.isServerFailing && SERVER_FAILURE.test(text)),
    );

    const shown = await this.page.evaluate(() => {
      const fields = document.querySelectorAll<HTMLInputElement>('input:not([type="hidden"]), textarea');
      return [document.title, document.body.innerText, ...Array.from(fields, (field) => field.value)].join(
        '\n',
      );
    });

    return [
      ...this.#problems.splice(0),
      ...(restlessness ? [restlessness] : []),
      ...failures.map((text) => `Error boundary: ${text}`),
      ...Array.from(shown.matchAll(LEAKED_VALUE), ([text]) => `On the page: ${text}`),
    ];
  }

  async #waitForRest(): Promise<string | undefined> {
    const giveUpAt = Date.now() + PATIENCE_MS;

    for (;;) {
      const restlessness = await this.#restlessness();
      if (restlessness) this.#lastActivityAt = Date.now();
      else if (Date.now() - this.#lastActivityAt >= QUIET_MS) return undefined;

      if (Date.now() > giveUpAt) return restlessness ?? 'Requests never stop';
      await this.page.waitForTimeout(50);
    }
  }

  async #restlessness(): Promise<string | undefined> {
    const [request] = this.#openRequests;
    if (request) return `Still asking for ${request.url()}`;

    return this.page.evaluate((busy) => {
      if (document.body.innerText.trim() === '') return 'The page stays blank';

      const spinner = [...document.querySelectorAll(busy)].find((element) => element.checkVisibility());
      return spinner && `Never stops loading: ${spinner.outerHTML.slice(0, 200)}`;
    }, BUSY);
  }

  #track(request: Request, isOpen: boolean): void {
    if (isOpen) this.#openRequests.add(request);
    else this.#openRequests.delete(request);
    this.#lastActivityAt = Date.now();
  }
}
