import { hurry } from './harness/hurry';
import { expect, test } from './harness/test';

test.describe('with a key for error reports', () => {
  test.use({ configuration: { rollbarAccessToken: 'project-key' } });

  test('an uncaught error is reported without the token or the login code', async ({ page, visit }) => {
    await visit('/nowhere?redemption-code=918273', { as: 'planner' });
    await page.getByRole('heading').first().waitFor();
    const token = await page.evaluate(
      () => JSON.parse(localStorage.getItem('ovan-session') ?? '').authenticated.access_token as string,
    );

    const reported = page.waitForRequest(
      (request) => /rollbar/.test(request.url()) && Boolean(request.postData()?.includes('Broke with')),
    );
    await page.evaluate((secret) => reportError(new Error(`Broke with ${secret}`)), token);
    const report = (await reported).postData();

    expect(report).toContain('Broke with [hidden]');
    expect(report).toContain('redemption-code=[hidden]');
    expect(report).not.toContain(token);
    expect(report).not.toContain('918273');
  });
});

test('the page sends nothing to a host that is not configured', async ({ page, visit }) => {
  await visit('/nowhere', { as: 'planner' });
  await page.getByRole('heading').first().waitFor();

  const send = (address: string) =>
    page.evaluate(
      (to) =>
        fetch(to, { mode: 'no-cors' }).then(
          () => 'sent',
          () => 'refused',
        ),
      address,
    );
  expect([await send('https://elsewhere.test/?rates=9'), await send('/VERSION.txt')]).toEqual([
    'refused',
    'sent',
  ]);
});

test('a first screen whose code does not arrive can be tried again', async ({ page, visit }) => {
  const code = '**/assets/job-sites.view-*.js';
  await page.route(code, (route) => route.abort());
  await visit('/browse/branches/1/customers/1/job-sites', { as: 'planner' });

  await expect(page.getByText('This page could not be loaded.')).toBeVisible();
  await page.unroute(code);
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect(page.getByRole('heading', { name: 'Job Sites' })).toBeVisible();
});

test('an open page fetches a newer release in the background, and moves to it on the next screen', async ({
  page,
  visit,
}) => {
  await page.addInitScript(hurry, { 60_000: 500 });
  await page.route('**/VERSION.txt?*', (route) => route.fulfill({ body: '2099.01.01+0badf00d' }));
  const fetched = page.waitForResponse(
    (response) => /assets\/records-/.test(response.url()) && response.request().resourceType() === 'fetch',
  );

  await visit('/browse', { as: 'planner' });
  expect((await fetched).ok()).toBe(true);
  await (await fetched).finished();

  const reloaded = page.waitForEvent('load');
  await visit('/now');
  await reloaded;
  await expect(page.getByRole('button', { name: 'User menu' })).toBeVisible();
});

test.describe('inside the simulated phone shell', () => {
  test.use({
    configuration: { environment: 'development' },
    hasTouch: true,
    viewport: { width: 390, height: 844 },
  });

  test('the client announces itself, and a pull reloads it', async ({ page, context }) => {
    await page.goto('/?shell=android#/nowhere');
    const heading = await page.getByRole('heading').first().boundingBox();
    await page.waitForFunction(
      () => window.isApplicationLoaded && window.simulatedShell?.callsTo('hideSplashScreen').length,
    );

    const reloaded = page.waitForEvent('load');
    const screen = await context.newCDPSession(page);
    const top = (heading?.y ?? 0) + 5;
    await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 195, y: top }] });
    await screen.send('Input.dispatchTouchEvent', {
      type: 'touchMove',
      touchPoints: [{ x: 195, y: top + 200 }],
    });
    await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });

    await reloaded;
  });
});
