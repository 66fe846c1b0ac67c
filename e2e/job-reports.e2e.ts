import type { Locator } from '@playwright/test';
import { expect, test } from './harness/test';

const figure = (text: string) => Number(text.replaceAll(/[$,%]/g, ''));

async function tonsOf(table: Locator): Promise<{ rows: number; total: number }> {
  const cells = await table
    .locator('tr')
    .evaluateAll((rows) =>
      rows
        .map((row) => [...row.querySelectorAll('td')].map((cell) => cell.textContent))
        .filter((row) => row.length > 0),
    );
  const header = await table.locator('th').allTextContents();
  const column = header.indexOf('Tons');
  const tons = cells.map((row) => figure(row[column] ?? ''));

  return { total: tons.at(-1) ?? 0, rows: tons.slice(0, -1).reduce((sum, each) => sum + each, 0) };
}

test('a manager regroups, charts and exports the job summary, and opens a plan of the job history', async ({
  page,
  visit,
  demo,
}) => {
  await visit('/browse/branches/1/customers/1/monitor/plans/job-summary?groupBys=planner', { as: 'planner' });
  const table = page.getByRole('table', { name: 'Job Summary' });
  await table.getByRole('button', { name: 'Planner' }).waitFor();
  const byPlanner = await tonsOf(table);
  expect(byPlanner.total).toBeGreaterThan(0);
  // Each row is rounded to whole tons.
  expect(Math.abs(byPlanner.rows - byPlanner.total)).toBeLessThan(5);

  await page.getByRole('region', { name: 'Levels' }).getByRole('button', { name: 'Planner' }).click();
  await page.getByRole('menuitem', { name: 'Job Number' }).click();
  await table.getByRole('button', { name: 'Job Number' }).waitFor();
  expect((await tonsOf(table)).total).toBe(byPlanner.total);
  await expect(page.getByRole('figure', { name: 'Tons by Date' })).toBeVisible();

  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export' }).click();
  await page.getByRole('menuitem', { name: 'Excel' }).click();
  expect((await download).suggestedFilename()).toMatch(/\.xlsx$/);

  // Three quick changes against a slow server: the last one shows.
  demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-summaries', delay: 700, times: 3 });
  for (const preset of ['Planners, Last 90 Days', 'Jobs, Last 7 Days', 'Materials, Last Year']) {
    await page
      .getByRole('combobox', { name: 'Preset' })
      .or(page.getByRole('button', { name: 'Preset' }))
      .first()
      .click();
    await page.getByRole('option', { name: preset }).click();
  }
  await table.getByRole('button', { name: 'Materials' }).waitFor();
  await expect(page).toHaveURL(/startDateOffset=-365/);

  await visit('/browse/branches/1/customers/1/monitor/plans/job-history');
  const popup = page.waitForEvent('popup');
  await page.getByRole('table', { name: 'Plans' }).getByRole('link').first().click();
  await expect(await popup).toHaveURL(/job-production-plan-monitoring\?.*planId=\d+/);
});
