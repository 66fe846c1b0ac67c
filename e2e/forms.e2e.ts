import { AxeBuilder } from '@axe-core/playwright';
import { expect, type Page, test } from '@playwright/test';
import { type GalleryServer, serveGallery } from '@testing/serve-gallery';

let gallery: GalleryServer;

test.describe.configure({ mode: 'default' });
test.beforeAll(async () => (gallery = await serveGallery()));
test.afterAll(() => gallery.close());

async function press(page: Page, ...keys: string[]) {
  for (const key of keys) await page.keyboard.press(key);
}

async function expectAccessiblePopover(page: Page) {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const { violations } = await new AxeBuilder({ page }).include('[role=dialog]').analyze();

  expect(violations.filter(({ impact }) => impact === 'serious' || impact === 'critical')).toEqual([]);
}

test('a short select works by keyboard alone, and skips a disabled option', async ({ page }) => {
  await page.goto(gallery.urlFor('selects'));
  const shift = page.getByRole('combobox', { name: 'Shift' });

  await shift.focus();
  await press(page, 'ArrowDown');
  await expectAccessiblePopover(page);
  await press(page, 'ArrowDown', 'Enter');
  await expect(shift).toHaveText('Night');
  await expect(shift).toBeFocused();

  await press(page, 'Space', 'Home', 'Escape');
  await expect(shift).toHaveText('Night');
  await expect(shift).toBeFocused();
});

test('a long select opens on its choice, reaches its end, searches and clears by keyboard', async ({
  page,
}) => {
  await page.goto(gallery.urlFor('selects'));
  const truck = page.getByRole('combobox', { name: 'Truck' });

  await truck.focus();
  await press(page, 'Enter');
  await expect(page.getByRole('option', { name: 'Truck 2400' })).toBeInViewport();
  await expectAccessiblePopover(page);

  await press(page, 'End');
  await expect(page.getByRole('option', { name: 'Truck 5000' })).toBeInViewport();
  await press(page, 'Enter');
  await expect(truck).toBeFocused();

  await page.keyboard.type('417');
  await press(page, 'ArrowDown', 'Enter');
  await expect(truck).toHaveText('Truck 1417');
  await expect(truck).toBeFocused();

  await press(page, 'Backspace');
  await expect(truck).toHaveText('Select');
});

test('a day and a range are picked by keyboard alone', async ({ page }) => {
  await page.goto(gallery.urlFor('dates'));
  const startOn = page.getByRole('textbox', { name: 'Start on' });

  await startOn.focus();
  await press(page, 'Tab', 'Enter');
  await expect(page.getByRole('button', { name: /May 14, 2024 selected/ })).toBeFocused();
  await expectAccessiblePopover(page);
  await press(page, 'ArrowDown', 'PageDown', 'Enter');
  await expect(startOn).toHaveValue('2024-06-21');

  const period = page.getByRole('combobox', { name: 'Period' });
  await period.focus();
  await press(page, 'Enter');
  await expect(page.getByRole('button', { name: /May 6, 2024 selected/ })).toBeFocused();
  await expectAccessiblePopover(page);
  await press(page, 'ArrowDown', 'Enter', 'ArrowDown', 'Enter');
  await expect(period).toHaveText(/^May 13 – May 2[01], 2024$/);
  await expect(period).toBeFocused();
});

test('a refused form keeps what was typed and gives the cursor back', async ({ page }) => {
  await page.goto(gallery.urlFor('forms'));
  const form = page.getByRole('form', { name: 'New job' });
  const name = form.getByRole('textbox', { name: 'Name' });

  await name.fill('Taken');
  await press(page, 'Enter');
  await expect(form.getByRole('combobox', { name: 'Customer' })).toBeFocused();

  await press(page, 'Enter', 'Enter');
  await name.click();
  await press(page, 'Control+s');

  await expect(name).toHaveAccessibleDescription(/^This field has already been taken/);
  await expect(name).toHaveValue('Taken');
  await expect(name).toBeFocused();
});

test('an address pasted over a word becomes a Markdown link', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await page.goto(gallery.urlFor('inputs'));
  const note = page.getByRole('textbox', { name: 'Release note' });

  await note.fill('Map');
  await page.evaluate(() => navigator.clipboard.writeText('https://example.com/map'));
  await press(page, 'Control+a', 'Control+v');
  await expect(note).toHaveValue('[Map](https://example.com/map)');
});
