/*
 * Times how long the client takes to turn a summary's response into table rows, with a response
 * body built here to a chosen length. Each run registers that body, starts the client afresh on
 * another screen, and only then goes to the report, which keeps the start out of the time. The
 * result has one median for each row count, in the order given.
 */
import { range } from '@lib/lists/range';
import { medianWithZeros } from '@lib/numbers/statistics';
import type { Page } from '@playwright/test';
import type { BrowserBench } from './with-browser';

/**
 * The wait in the page ends at this many table rows, so a smaller row count could keep it from
 * ending.
 */
const SCREENFUL = 20;
const RUNS = 9;

interface Report {
  /** The resource that measures its rows: "shift-summaries". */
  type: string;
  /** The part of the page's address after "#". */
  address: string;
  groupBy: readonly string[];
  headers: readonly string[];
  /** The cells of one row. */
  rowOf: (id: number) => readonly unknown[];
}

/** For each number of rows, the milliseconds from a summary's response to a screenful of the report's table. */
export async function timesFromSummary(
  { page, url, demo }: BrowserBench,
  report: Report,
  rowCounts: readonly number[],
): Promise<number[]> {
  const runs = rowCounts.map((rowCount) => ({ rowCount, times: [] as number[] }));

  for (let run = 0; run < RUNS; run++) {
    // The row counts take turns within a run, so a slow spell of the machine does not fall on one
    // of them alone.
    for (const { rowCount, times } of runs) {
      const path = `/v1/${report.type}`;
      demo.faults.add({ method: 'POST', path, status: 201, body: responseOf(report, rowCount), times: 1 });

      await page.goto(`${url}/#/monitor`);
      // Going to an address that differs only after the "#" keeps the document, so the reload is
      // what makes the client start anew.
      await page.reload();
      await page.getByRole('navigation', { name: 'Page directory' }).waitFor();
      times.push(await timeToScreenful(page, `${url}/#${report.address}`, path));
    }
  }

  return runs.map(({ times }) => medianWithZeros(times));
}

function responseOf({ type, groupBy, headers, rowOf }: Report, rowCount: number): string {
  const attributes = { 'group-by': groupBy, headers, values: range(1, rowCount).map(rowOf) };

  return JSON.stringify({ data: { type, id: '1', attributes } });
}

/**
 * Both ends are read from the page's own clock: a response complete at 1,200 ms and rows seen at
 * 1,450 ms give 250.
 */
function timeToScreenful(page: Page, address: string, path: string): Promise<number> {
  return page.evaluate(
    async ([target, rowCount, request]) => {
      // Drops the entries of the previous screen, so that the search below finds a response that
      // came after this point.
      performance.clearResourceTimings();
      location.href = target;
      while (document.querySelectorAll('tbody tr').length < rowCount)
        await new Promise(requestAnimationFrame);

      const shownAt = performance.now();
      const response = performance.getEntriesByType('resource').find(({ name }) => name.includes(request));

      return response ? shownAt - (response.startTime + response.duration) : Number.NaN;
    },
    [address, SCREENFUL, path] as const,
  );
}
