import { PageWatcher } from './page-watcher';
import { expect, test } from './test';

test('the watcher notices each kind of problem, and the host page runs no inline script', async ({
  page,
  visit,
}) => {
  const watcher = new PageWatcher(page, { expectedStatuses: [401], expectedReport: 'route not found' });
  await visit('/no/such/page');

  await page.evaluate(async () => {
    document.body.insertAdjacentHTML('beforeend', '<p data-error-boundary>It broke</p><p>NaN tons</p>');
    document.body.append(Object.assign(document.createElement('script'), { text: 'document.title = "ran"' }));
    setTimeout(() => {
      throw new Error('Out of the blue');
    });
    await Promise.all([fetch('/v1/users'), fetch('/nothing')]);
  });

  const problems = await watcher.problems();
  expect(problems.toSorted()).toEqual([
    expect.stringMatching(/^404 for .*\/nothing/),
    // The built page has one policy, and its settings add a narrower one.
    expect.stringMatching(/^Console: .*Content Security Policy/),
    expect.stringMatching(/^Console: .*Content Security Policy/),
    'Error boundary: It broke',
    'On the page: NaN tons',
    expect.stringContaining('Uncaught: Error: Out of the blue'),
  ]);
  await expect(page).not.toHaveTitle('ran');
});

test('a dropped connection reaches the page as a failed fetch', async ({ page, demo, visit }) => {
  await visit('/no/such/page');
  demo.faults.add({ path: '/v1/users', drop: true, times: 1 });

  const read = () => page.evaluate(async () => (await fetch('/v1/users')).json());
  await expect(read()).rejects.toThrow(/fetch/);
  expect(await read()).toMatchObject({ errors: [{ status: '401' }] });
});
