import { openFromSidebar } from './harness/open-from-sidebar';
import { expect, test } from './harness/test';

test('on a phone the sidebar is a drawer, and the title bar leads one step up', async ({
  page,
  visit,
  demo,
}) => {
  const customerName = demo.db.get('customers', 1).text('company-name');
  const drawer = page.getByRole('dialog', { name: 'Sidebar' });

  await page.setViewportSize({ width: 390, height: 844 });
  await visit('/now', { as: 'customer' });

  await page.getByRole('button', { name: 'Open the menu' }).click();
  await drawer.getByRole('button', { name: 'Switch organization' }).click();
  await page.getByRole('menuitem', { name: customerName }).click();
  await expect(page.getByRole('heading', { name: customerName })).toBeVisible();
  await expect(drawer).toBeHidden();

  await page.getByRole('button', { name: 'Open the menu' }).click();
  await openFromSidebar(page, 'Directory', 'Job Sites');
  await expect(drawer).toBeHidden();

  await page.getByRole('link', { name: `Back to ${customerName}` }).click();
  await page.getByRole('link', { name: 'Back to Home' }).click();
  await expect(page).toHaveURL(/#\/browse$/);
});
