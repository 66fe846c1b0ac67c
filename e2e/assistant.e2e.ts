import { SESSION_KEY, storedSessionFor } from '@platform/access-token/stored-session';
import { expect, test } from './harness/test';

// Only a phone has the location panel.
test.use({ viewport: { width: 390, height: 844 }, configuration: { environment: 'test' } });

const WHY = 'as a driver why should I share my location with Ovan?';

test('a driver asks from the location panel, and an administrator corrects the answer, triages it and asks again', async ({
  page,
  visit,
  demo,
}) => {
  page.on('dialog', (dialog) => dialog.accept());
  await page.goto('/?shell=android#/login');
  await page.getByRole('heading', { name: 'Sign in' }).waitFor();
  await page.evaluate(({ key, session }) => window.simulatedShell?.preferences.set(key, session), {
    key: SESSION_KEY,
    session: storedSessionFor(demo.accessTokenFor('driver@example.com')),
  });
  await page.goto('about:blank');
  await page.goto('/?shell=android#/browse/users/me/device-and-location');
  await page.getByRole('button', { name: 'Help', exact: true }).click();
  await page.getByRole('button', { name: 'Why Share My Location?' }).click();
  const field = page.getByRole('textbox', { name: 'Hey Brivo,' });
  await expect(field).toHaveValue(WHY);
  await field.press('Enter');
  await expect(page.getByText('Did this help?', { exact: true })).toBeVisible({ timeout: 20_000 });
  await page.getByRole('radio', { name: 'No' }).click();

  const question = demo.db.where('questions', { content: WHY })[0];
  await expect.poll(() => question?.one('answer.feedback')?.number('score')).toBe(0.1);
  const earlier = question?.one('answer');

  await page.setViewportSize({ width: 1440, height: 900 });
  await visit(`/browse/questions/${question?.id}`, { as: 'admin' });
  await page
    .getByRole('textbox', { name: 'Better answer' })
    .fill('So that the **plant** knows when you come. <img src=x onerror="window.wasRun=true">');
  await page.getByRole('textbox', { name: 'Remarks' }).focus();
  await expect(page.locator('strong', { hasText: 'plant' })).toBeVisible();
  expect(await page.evaluate(() => 'wasRun' in window)).toBe(false);

  await page.getByRole('switch', { name: 'Triaged' }).check();
  await expect.poll(() => question?.flag('is-triaged')).toBe(true);
  await page.getByRole('button', { name: 'Answer Again' }).click();
  await expect.poll(() => question?.one('answer')?.id, { timeout: 20_000 }).not.toBe(earlier?.id);
});
