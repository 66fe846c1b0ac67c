import { SESSION_KEY } from '@platform/access-token/stored-session';
import { expect, test } from './test';

test('visiting as a demo user leaves the session that signing in would', async ({ page, demo, visit }) => {
  for (const user of ['driver', 'planner'] as const) {
    await visit('/no/such/page', { as: user });

    const session = await page.evaluate((key) => localStorage.getItem(key), SESSION_KEY);
    expect(session).toContain(demo.accessTokenFor(`${user}@example.com`));
  }
});
