import { expect, test } from './harness/test';

test('operations watches a driver from any screen, and a new message gives one notice', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const driver = db.get('users', 5);
  const [day] = db
    .all('trucker-shift-sets')
    .filter((each) => each.one('driver') === driver && each.text('start-on') === db.calendar.day(0));
  const write = (body: string) =>
    db.add('comments', { commentable: day, body, 'created-by': driver, 'created-at': db.calendar.now });
  write('Loaded at the plant');

  await visit('/browse/branches/1/vantrel', { as: 'operations' });
  await page
    .getByRole('button', { name: /^Notifications/ })
    .first()
    .click();
  const panel = page.getByRole('dialog', { name: 'Notifications' });
  await panel.getByRole('switch', { name: 'With a sound' }).click();
  await expect(panel.getByRole('switch', { name: 'Notify me' })).toBeChecked();

  await panel.getByRole('combobox', { name: 'Drivers to watch' }).click();
  await page.keyboard.type(driver.text('name').slice(0, 5));
  await page.getByRole('option', { name: driver.text('name') }).click();
  await page.keyboard.press('Escape');
  await expect(panel.getByRole('list', { name: 'Driver messages' })).toContainText('Loaded at the plant');

  // The watch outlasts a reload, which starts it anew.
  const notices = page.getByRole('region', { name: 'Notices' });
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Vantrel' })).toBeVisible();
  await page
    .getByRole('button', { name: /^Notifications/ })
    .first()
    .click();
  await expect(panel.getByRole('list', { name: 'Driver messages' })).toContainText('Loaded at the plant');
  await expect(notices).not.toContainText('Loaded at the plant');

  write('Flat tyre on Route 9');
  await panel.getByRole('combobox', { name: 'Only with these truckers' }).click();
  await page.getByRole('option', { name: day?.one('trucker')?.text('company-name') }).click();
  await page.keyboard.press('Escape');
  await expect(notices.getByText('Flat tyre on Route 9')).toHaveCount(1);
});
