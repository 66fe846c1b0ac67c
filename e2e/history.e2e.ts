import { expect, test } from './harness/test';

test('a plain link that is redirected leaves Back and Forward working', async ({ page, visit }) => {
  await visit('/first');
  await expect(page).toHaveTitle('Page Not Found | Ovan');

  await page.evaluate(() => (location.hash = '#/%23/second'));
  await expect(page).toHaveURL(/#\/second$/);

  await page.goBack();
  await expect(page).toHaveURL(/#\/first$/);

  await page.goForward();
  await expect(page).toHaveURL(/#\/second$/);
});

test('Back returns to where the page was scrolled, also after a reload', async ({ page, visit }) => {
  await visit('/first');
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Page Not Found' })).toBeVisible();
  const scrollY = () => page.evaluate(() => window.scrollY);

  await page.evaluate(() => {
    document.body.style.minHeight = '5000px';
    window.scrollTo(0, 1200);
    location.hash = '#/second';
  });
  await expect.poll(scrollY).toBe(0);

  await page.goBack();
  await expect.poll(scrollY).toBe(1200);
});

test('on the first page Back closes a menu, and then leaves the client at once', async ({ page, visit }) => {
  await visit('/now', { as: 'driver' });
  await page.getByRole('button', { name: 'User menu' }).click();
  await expect(page.getByRole('menu')).toBeVisible();

  await page.goBack();
  await expect(page.getByRole('menu')).toBeHidden();
  await expect(page).toHaveURL(/#\/now$/);

  await page.goBack();
  await expect(page).toHaveURL(/VERSION\.txt$/);
});
