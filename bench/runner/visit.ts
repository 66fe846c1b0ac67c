import type { Page } from '@playwright/test';
import { type Exchange, requestsInARow } from './requests-in-a-row';
import type { BrowserBench } from './with-browser';

/** How long nothing may come or change before a screen counts as whole. */
const QUIET_MS = 3000;
const LONGEST_WAIT_MS = 180_000;

export interface Visit {
  /** From the click to the last response or change on the screen. */
  seconds: number;
  /** The longest time for which the page could not react to its user. */
  longestBlock: number;
  /** The most requests that waited for one another. */
  requestsInARow: number;
}

/** Remembers responses, so that the demo server's own time is no part of a visit after the first one. */
export function keepResponses({ demo }: BrowserBench): void {
  const kept = new Map<string, Promise<Response>>();
  const { fetch } = demo;

  Object.assign(demo, {
    async fetch(request: Request) {
      const body = request.method === 'GET' ? '' : await request.clone().text();
      const key = `${request.method} ${request.url} ${body}`;
      const response = kept.get(key) ?? fetch(request);
      kept.set(key, response);
      return (await response).clone();
    },
  });
}

/** Goes to a screen of the client that is open in `page`, and waits until it is whole. */
export async function visit(page: Page, address: string): Promise<Visit> {
  const { requests, ...seen } = await page.evaluate(
    async ([target, quiet, longest]) => {
      const startedAt = performance.now();
      let [lastAt, longestBlock] = [startedAt, 0];

      const changes = new MutationObserver(() => (lastAt = performance.now()));
      changes.observe(document.body, { subtree: true, childList: true, characterData: true });
      const blocks = new PerformanceObserver((list) => {
        for (const { startTime, duration } of list.getEntries()) {
          longestBlock = Math.max(longestBlock, duration);
          lastAt = Math.max(lastAt, startTime + duration);
        }
      });
      blocks.observe({ type: 'longtask' });

      const requests: Exchange[] = [];
      const send = window.fetch;
      window.fetch = async (address, ...options) => {
        if (typeof address !== 'string' || !address.includes('/v1/')) return send(address, ...options);

        const request = { url: address, startedAt: performance.now(), endedAt: Infinity };
        const end = () => (request.endedAt = lastAt = performance.now());
        requests.push(request);

        try {
          const response = await send(address, ...options);
          const read = response.arrayBuffer.bind(response);
          response.arrayBuffer = () => read().finally(end);
          return response;
        } catch (failure) {
          end();
          throw failure;
        }
      };

      const isRequesting = () => requests.some(({ endedAt }) => endedAt === Infinity);
      // A screen's own files may take a while too.
      const isLoading = () => !!document.querySelector('[data-transitioning], [data-loading]');
      location.href = target;
      while (
        (isRequesting() || isLoading() || performance.now() - lastAt < quiet) &&
        performance.now() - startedAt < longest
      ) {
        await new Promise((resolve) => setTimeout(resolve, 100));
      }
      window.fetch = send;
      changes.disconnect();
      blocks.disconnect();

      return {
        seconds: (lastAt - startedAt) / 1000,
        longestBlock: longestBlock / 1000,
        requests,
      };
    },
    [address, QUIET_MS, LONGEST_WAIT_MS] as const,
  );

  return { ...seen, requestsInARow: requestsInARow(requests) };
}
