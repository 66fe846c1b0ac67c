import type { Page } from '@playwright/test';
import type { BrowserBench } from './with-browser';

/** How long nothing may come or change before a screen counts as whole. */
const QUIET_MS = 3000;
const LONGEST_WAIT_MS = 180_000;

export interface Visit {
  /** From the click to the last response or change on the screen. */
  seconds: number;
  /** The longest time for which the page could not react to its user. */
  longestBlock: number;
  /** The most requests that went out one after the end of another. */
  requestsInARow: number;
  requests: number;
  elements: number;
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
  return page.evaluate(
    async ([target, quiet, longest]) => {
      performance.setResourceTimingBufferSize(5000);
      performance.clearResourceTimings();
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

      let openRequests = 0;
      const send = window.fetch;
      window.fetch = async (...values) => {
        openRequests += 1;
        try {
          return await send(...values);
        } finally {
          openRequests -= 1;
          lastAt = performance.now();
        }
      };

      const responses = () =>
        (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(({ name }) =>
          name.includes('/v1/'),
        );
      // A screen's own files may take a while too.
      const isLoading = () => !!document.querySelector('[data-transitioning], [data-loading]');
      location.href = target;
      while (
        (openRequests > 0 || isLoading() || performance.now() - lastAt < quiet) &&
        performance.now() - startedAt < longest
      ) {
        await new Promise((resolve) => setTimeout(resolve, 100));
        lastAt = Math.max(lastAt, ...responses().map(({ responseEnd }) => responseEnd));
      }
      window.fetch = send;
      changes.disconnect();
      blocks.disconnect();

      let [requestsInARow, freeAt] = [0, 0];
      const requests = responses();
      for (const { startTime, responseEnd } of requests.toSorted((a, b) => a.responseEnd - b.responseEnd)) {
        if (startTime < freeAt) continue;
        requestsInARow += 1;
        freeAt = responseEnd;
      }

      return {
        seconds: (lastAt - startedAt) / 1000,
        longestBlock: longestBlock / 1000,
        requestsInARow,
        requests: requests.length,
        elements: document.querySelectorAll('*').length,
      };
    },
    [address, QUIET_MS, LONGEST_WAIT_MS] as const,
  );
}
