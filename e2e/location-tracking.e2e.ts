import { SESSION_KEY, storedSessionFor } from '@platform/access-token/stored-session';
import { expect, test } from './harness/test';

test.use({ viewport: { width: 390, height: 844 }, configuration: { environment: 'test' } });

test('a driver turns continuous tracking on, loses the network, and is still tracked after a restart', async ({
  page,
  context,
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
  await page.goto('/?shell=android#/now');

  const continuousMode = page.getByRole('switch', { name: 'Continuous tracking' });
  const isWatching = () => page.evaluate(() => Boolean(window.simulatedShell?.location.watching));

  await continuousMode.click();
  await expect(continuousMode).toBeChecked();
  await expect.poll(isWatching).toBe(true);

  await context.setOffline(true);
  await expect(page.getByText('You are offline')).toBeVisible();
  await context.setOffline(false);
  await expect(page.getByText('You are offline')).toBeHidden();

  await page.reload();
  await expect(continuousMode).toBeChecked();
  await expect.poll(isWatching).toBe(true);
});
