import { readdirSync } from 'node:fs';
import { AxeBuilder } from '@axe-core/playwright';
import { test as base, expect, type Page } from '@playwright/test';
import { type GalleryServer, serveGallery } from '@testing/serve-gallery';

const PAGES = readdirSync('src', { recursive: true, encoding: 'utf8' }).flatMap(
  (path) => /([\w-]+)\.gallery\.tsx$/.exec(path)?.[1] ?? [],
);

const test = base.extend<object, { gallery: GalleryServer }>({
  gallery: [
    // oxlint-disable-next-line no-empty-pattern -- Playwright reads a fixture's needs from this pattern.
    async ({}, provide) => {
      const gallery = await serveGallery();
      await provide(gallery);
      await gallery.close();
    },
    { scope: 'worker', timeout: 120_000 },
  ],
});

// The whole file runs in one worker, so that the gallery is built once.
test.describe.configure({ mode: 'default' });

async function seriousFindings(page: Page) {
  const { violations } = await new AxeBuilder({ page }).analyze();

  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ help, nodes }) => `${help}: ${nodes[0]?.html}`);
}

for (const name of PAGES) {
  test(`the gallery page "${name}" is accessible in both modes and fits a phone`, async ({
    page,
    gallery,
  }) => {
    for (const [theme, width] of [
      ['light', 1440],
      ['dark', 390],
    ] as const) {
      await page.setViewportSize({ width, height: 900 });
      await page.goto(gallery.urlFor(name, theme));
      await expect(page.locator('main section').first()).toBeVisible();

      expect(await seriousFindings(page)).toEqual([]);
      expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(width);
    }
  });
}

test('paper shows the status of a card, and none of its buttons', async ({ page, gallery }) => {
  await page.goto(gallery.urlFor('cards'));
  const edit = page.getByRole('button', { name: 'Edit start' });
  await expect(edit).toBeVisible();

  await page.emulateMedia({ media: 'print' });
  await expect(page.getByText('Submitted').first()).toBeVisible();
  await expect(edit).toBeHidden();
});

test('a menu and the question that it leads to work by keyboard alone', async ({ page, gallery }) => {
  await page.goto(gallery.urlFor('overlays'));
  const trigger = page.getByRole('button', { name: 'Actions' });

  await trigger.press('Enter');
  await expect(page.getByRole('menuitem', { name: 'Edit' })).toBeFocused();
  expect(await seriousFindings(page)).toEqual([]);

  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('alertdialog', { name: 'Scrap this plan?' })).toBeFocused();
  expect(await seriousFindings(page)).toEqual([]);

  await page.keyboard.press('Shift+Tab');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Plan scrapped')).toBeVisible();
  await expect(trigger).toBeFocused();
});

test('a dialog holds the focus, lets notices through, and gives the focus back', async ({
  page,
  gallery,
}) => {
  await page.goto(gallery.urlFor('overlays'));
  const trigger = page.getByRole('button', { name: 'Dialog' });
  const dialog = page.getByRole('dialog', { name: 'Offer shifts' });

  await trigger.press('Enter');
  await dialog.getByRole('button', { name: 'Offer' }).press('Enter');
  await page.keyboard.press('Tab');
  await expect(dialog.getByRole('button', { name: 'Close' })).toBeFocused();

  await page.getByRole('button', { name: 'Close notice' }).click();
  await expect(page.getByText('No trucker is available')).toBeHidden();

  await dialog.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(trigger).toBeFocused();
});

test('scrolling to the end of a list loads page after page', async ({ page, gallery }) => {
  await page.goto(gallery.urlFor('paging'));
  const rows = page.getByRole('listitem');

  // The first page does not fill the window, so the second follows by itself.
  await expect(rows).toHaveCount(30);

  await page.keyboard.press('End');
  await expect(rows).toHaveCount(45);
  await expect(page.getByRole('button', { name: /Load/ })).toBeHidden();
});

test('entries are legible from their first frame, and still under reduced motion', async ({
  page,
  gallery,
}) => {
  await page.goto(gallery.urlFor('cards'));
  const card = page.locator('.enter').first();
  await expect(card).toHaveCSS('animation-name', 'none');

  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await card.evaluate((element) => {
    for (const animation of element.getAnimations()) {
      animation.pause();
      animation.currentTime = 0;
    }
  });

  await expect(card).toHaveCSS('opacity', '0.5');
  await card.getByRole('button', { name: 'Approve' }).click();
});

test('the facts on the second line of a row lead where its title leads', async ({ page, gallery }) => {
  await page.goto(gallery.urlFor('lists'));
  await page.getByText('Halvorsen Paving').first().click({ force: true });
  await expect(page.getByRole('link', { name: 'Route 47 resurfacing' })).toBeFocused();
});

test('figures line up in columns', async ({ page, gallery }) => {
  await page.goto(gallery.urlFor('theme'), { waitUntil: 'networkidle' });
  const [ones, zeros] = await Promise.all(
    ['1,111.11', '8,000.00'].map((text) => page.getByText(text).boundingBox()),
  );

  expect(ones?.width).toBeCloseTo(zeros?.width ?? 0, 0);
});

test('a drag by keys reaches the targets of a scrolling list that were not yet drawn', async ({
  page,
  gallery,
}) => {
  await page.goto(gallery.urlFor('drag'));
  const shift = (number: number) =>
    page
      .getByRole('list', { name: 'Shifts' })
      .getByRole('listitem')
      .nth(number - 1);
  await expect(shift(30)).toHaveText('Shift 30');

  await page.getByRole('button', { name: 'Pick up Lowboy' }).press('Enter');
  for (let number = 3; number <= 30; number += 3) {
    await expect(shift(number)).toContainText('Needs: Lowboy');
    await page.keyboard.press('ArrowDown');
  }
  await page.keyboard.press('Enter');

  await expect(shift(30)).toContainText('Has its Lowboy');
});
