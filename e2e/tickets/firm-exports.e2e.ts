import { readFile } from 'node:fs/promises';
import type { Download, Page } from '@playwright/test';
import { openFromSidebar } from '../harness/open-from-sidebar';
import { expect, test } from '../harness/test';

async function download(page: Page): Promise<Download> {
  const downloading = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download' }).click({ timeout: 30_000 });
  return downloading;
}

const textOf = async (file: Download) => readFile(await file.path(), 'utf8');

test('a supplier makes the ticket files of three firms, each from its menu', async ({
  page,
  visit,
  demo,
}) => {
  const yesterday = demo.db.calendar.day(-1);
  await visit('/browse/branches/1/material-suppliers/1', { as: 'supplier' });

  await openFromSidebar(page, 'Reports', 'Corvane Ticket Export');
  await page.getByText('Outbound', { exact: true }).click();
  await page.getByRole('button', { name: 'Generate and E-Mail File' }).click();
  await expect(page.getByText('The file is being written.')).toBeVisible();
  demo.finishWork();
  const corvane = await download(page);
  expect(corvane.suggestedFilename()).toBe(`corvane-outbound-material-transaction-export-${yesterday}.csv`);
  expect(await textOf(corvane)).toMatch(/^Ticket,Tons\r\n.+,\d/);
  expect(demo.db.all('corvane-outbound-material-transaction-exports').at(-1)?.text('to-addresses')).toBe(
    'tickets@corvane.example.com, scales@corvane.example.com',
  );

  await openFromSidebar(page, 'Reports', 'Pellmar Ticket Export');
  await page.getByRole('combobox', { name: 'Template' }).click();
  await page.getByRole('option', { name: 'RAZAsphalt' }).click();
  await page.getByText('Leave out the header row').click();
  await page.getByRole('button', { name: 'Generate File' }).click();
  const pellmar = await download(page);
  expect(pellmar.suggestedFilename()).toBe(`ovanAsphalt_${yesterday.replaceAll('-', '')}.txt`);
  expect(await textOf(pellmar)).toMatch(/^(?!Ticket).+,\d/);

  await openFromSidebar(page, 'Reports', 'Estrant Ticket Export');
  await page.getByRole('button', { name: 'Generate File' }).click();
  expect(await textOf(await download(page))).toMatch(/^Ticket,Tons\r\n.+,\d/);
});
