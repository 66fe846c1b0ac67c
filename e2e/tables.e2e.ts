import { expect, test } from '@playwright/test';
import { type GalleryServer, serveGallery } from '@testing/serve-gallery';
import { readSheet } from 'read-excel-file/node';

let gallery: GalleryServer;

test.beforeAll(async () => (gallery = await serveGallery()));
test.afterAll(() => gallery.close());

test('a downloaded workbook holds the table in the order shown', async ({ page }) => {
  await page.goto(gallery.urlFor('tables'));
  await page.getByRole('table', { name: 'Plans this week' }).getByRole('button', { name: 'Tons' }).click();

  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export' }).click();
  await page.getByRole('menuitem', { name: 'Excel' }).click();
  const rows = await readSheet(await (await download).path());

  expect(rows.slice(0, 3)).toEqual([
    ['#', 'Plan', 'Customer', 'Status', 'Tons', 'Trucking'],
    [1, 'Depot Street patching', 'City of Fairmont', 'Cancelled', 64, '-'],
    [2, 'Millbrook school lot', 'Tri-County Asphalt', 'Submitted', 380, 2793],
  ]);
});

test('a table that is wider than the paper is not cut off in print', async ({ page }) => {
  await page.goto(gallery.urlFor('tables'));
  await page.emulateMedia({ media: 'print' });

  const isCut = (table: Element) => {
    for (let box = table.parentElement; box && box !== document.body; box = box.parentElement)
      if (getComputedStyle(box).overflowX !== 'visible') return true;
    return false;
  };
  expect(await page.getByRole('table', { name: 'Plans this week' }).evaluate(isCut)).toBe(false);
});

test('the figure that a table ends with stays in view while the others scroll beneath it', async ({
  page,
}) => {
  await page.setViewportSize({ width: 600, height: 800 });
  await page.goto(gallery.urlFor('tables'));
  const table = page.getByRole('table', { name: 'Plans this week' });
  const cells = table.getByRole('row').nth(1).getByRole('cell');

  await expect(cells.last()).toBeInViewport({ ratio: 0.9 });
  await expect(cells.nth(-2)).not.toBeInViewport({ ratio: 0.9 });

  await cells.nth(-2).scrollIntoViewIfNeeded();
  await expect(cells.last()).toBeInViewport({ ratio: 0.9 });
});
