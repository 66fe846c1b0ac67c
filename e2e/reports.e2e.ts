import { readFile } from 'node:fs/promises';
import { openFromSidebar } from './harness/open-from-sidebar';
import { expect, test } from './harness/test';

const BRANCH = '/browse/branches/1';

test('a report opens from the monitor, and its period comes back with Back and after a reload', async ({
  page,
  visit,
}) => {
  await visit(BRANCH, { as: 'planner' });
  await openFromSidebar(page, 'Reports', 'Monitor');
  await page
    .getByRole('navigation', { name: 'Page directory' })
    .getByRole('link', { name: 'Check-Ins' })
    .click();

  await page.getByText('Last Two Weeks').click();
  await page.getByRole('button', { name: 'Last Week' }).click();
  await page.getByRole('button', { name: 'Maldonado Trucking' }).click();
  await expect(page.getByRole('table', { name: 'By Driver' })).toBeVisible();
  await expect(page.getByText('Last Week')).toBeVisible();

  await page.goBack();
  await page.reload();
  await expect(page.getByRole('table', { name: 'By Customer' })).toBeVisible();
  await expect(page.getByText('Last Week')).toBeVisible();
});

test('a formatter is written, tickets are exported with it, and the file downloads', async ({
  page,
  visit,
  demo,
}) => {
  const editorLoads: string[] = [];
  page.on('request', (request) => request.url().includes('code-editor') && editorLoads.push(request.url()));

  await visit(`${BRANCH}/organization-formatters`, { as: 'planner' });
  await page.getByRole('tab', { name: 'Material Transactions' }).click();
  await expect(page.getByText('Scale House CSV')).toBeVisible();
  expect(editorLoads).toEqual([]);

  await page.getByRole('button', { name: 'New Formatter' }).click();
  await page.getByRole('textbox', { name: 'Description' }).fill('Mill Tickets');
  const editor = page.getByRole('textbox', { name: 'Function' });
  await editor.fill('function format(items){return {code:200}}');
  await page.getByRole('button', { name: 'Beautify' }).click();
  await expect(editor).toContainText('code: 200');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Mill Tickets' })).toBeVisible();
  expect(editorLoads).not.toEqual([]);
  expect(demo.db.all('organization-formatters').at(-1)?.text('formatter-function')).toContain(
    '\n  return {\n',
  );

  await page.evaluate(
    (address) => (location.hash = address),
    `${BRANCH}/material-transactions/formatted-exports`,
  );
  await page.getByRole('radio', { name: 'Mill Tickets' }).check();
  await page.getByRole('button', { name: 'Create Mill Tickets' }).click();

  const row = page.getByRole('listitem').filter({ hasText: 'Mill Tickets' });
  await expect(row).toContainText('Processing');
  demo.finishWork();

  const downloading = page.waitForEvent('download');
  await row.getByRole('button', { name: 'Download' }).click({ timeout: 15_000 });
  const ticket = demo.db.all('material-transactions-exports').at(-1)?.one('material-transactions');
  expect(await readFile(await (await downloading).path(), 'utf8')).toContain(
    `"${ticket?.text('ticket-number')}"`,
  );

  await page.getByRole('radio', { name: 'Cost-Coded Tickets' }).check();
  await page.getByRole('button', { name: 'Create Cost-Coded Tickets' }).click();
  const failing = page.getByRole('listitem').filter({ hasText: 'Cost-Coded Tickets' }).first();
  await expect(failing).toContainText('Processing');
  demo.finishWork();
  await expect(failing.getByText('No cost code for this job')).toBeVisible({ timeout: 15_000 });
  await expect(failing.getByRole('button', { name: 'Download' })).toBeHidden();
});
