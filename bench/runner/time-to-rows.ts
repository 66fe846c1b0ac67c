import type { Page } from '@playwright/test';

/** Milliseconds from the end of the first response to a request, so that waiting for further pages would show. */
export async function timeFromResponseToRows(page: Page, row: string, request: string): Promise<number> {
  const time = await page.waitForFunction(
    ([selector, path]) => {
      if (!document.querySelector(selector)) return false;
      performance.mark('rows');

      // The browser may list a response a moment after its rows have been drawn.
      const ends = performance
        .getEntriesByType('resource')
        .filter(({ name }) => name.includes(path))
        .map(({ startTime, duration }) => startTime + duration);
      const drawnAt = performance.getEntriesByName('rows')[0]?.startTime ?? 0;

      return ends.length > 0 && [drawnAt - Math.min(...ends)];
    },
    [row, request] as const,
  );

  const [ms = Number.NaN] = (await time.jsonValue()) || [];
  return ms;
}
