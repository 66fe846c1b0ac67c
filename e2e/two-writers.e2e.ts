import { emailAddressOf } from '@demo/demo-users';
import type { Page } from '@playwright/test';
import { keepOffTheInternet, startClockAt, storeSession } from '@testing/browser/prepare-context';
import { test as base, expect } from './harness/test';

const CUSTOMER = '/browse/branches/1/customers/1';

/** Opens one address for the planner and, in a browser of their own, for the administrator. */
const test = base.extend<{ openForBoth: (address: string) => Promise<[Page, Page]> }>({
  openForBoth: async ({ browser, page, visit, served: { demo, url } }, provide) => {
    const context = await browser.newContext();
    await startClockAt(context, new Date(demo.db.calendar.now));
    await storeSession(context, url, demo.accessTokenFor(emailAddressOf('admin')));

    await provide(async (address) => {
      const colleague = await context.newPage();
      await keepOffTheInternet(colleague);
      await Promise.all([visit(address, { as: 'planner' }), colleague.goto(`${url}/#${address}`)]);
      return [page, colleague];
    });
    await context.close();
  },
});

const textbox = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });

test('two people change different fields of one plan, and both changes hold', async ({
  openForBoth,
  demo,
}) => {
  const [first, second] = await openForBoth(`${CUSTOMER}/job-production-plans/1/edit`);
  const plan = demo.db.get('job-production-plans', 1);
  await expect(textbox(second, 'Job name')).toHaveValue(plan.text('job-name'));

  await textbox(first, 'Job name').fill('Elm Street overlay');
  await first.keyboard.press('Tab');
  await expect.poll(() => plan.text('job-name')).toBe('Elm Street overlay');

  await textbox(second, 'Job number').fill('77-104');
  await second.keyboard.press('Tab');
  await expect.poll(() => plan.text('job-number')).toBe('77-104');
  expect(plan.text('job-name')).toBe('Elm Street overlay');
});

test('two people change different fields of one job site, and both changes hold', async ({
  openForBoth,
  demo,
}) => {
  const [first, second] = await openForBoth(`${CUSTOMER}/job-sites/1/edit`);
  const site = demo.db.get('job-sites', 1);
  await textbox(second, 'Notes').fill('Gate code is 4411');

  await textbox(first, 'Name').fill('Quarry Road Culvert');
  await first.getByRole('button', { name: 'Save', exact: true }).click();
  await expect.poll(() => site.text('name')).toBe('Quarry Road Culvert');

  await second.getByRole('button', { name: 'Save', exact: true }).click();
  await expect.poll(() => site.text('notes')).toBe('Gate code is 4411');
  expect(site.text('name')).toBe('Quarry Road Culvert');
});

test('two people change different settings of one branch, and both changes hold', async ({
  openForBoth,
  demo,
}) => {
  const stored = demo.db.get('broker-settings', 1);
  const keys = ['notify-job-production-plan-time-card-approver', 'is-auditing-time-card-approvals-automated'];
  for (const key of keys) stored.set({ [key]: true });

  const [first, second] = await openForBoth('/browse/branches/1/settings');
  const [notify, other] = ["Notify a plan's time card approver", 'Automate the audit of time card approvals'];
  const valueOf = (page: Page, setting: string) =>
    page.locator('dl', { hasText: setting }).getByRole('definition');

  async function switchOff(page: Page, setting: string) {
    await expect(valueOf(page, setting)).not.toHaveText('No');
    await page.getByRole('button', { name: `Edit ${setting}` }).click();
    await valueOf(page, setting).getByRole('radio', { name: 'No' }).click();
    await valueOf(page, setting).getByRole('button', { name: 'Save' }).click();
    await expect(valueOf(page, setting)).toHaveText('No');
  }

  await expect(valueOf(second, notify)).toBeVisible();
  await switchOff(first, notify);
  await switchOff(second, other);

  await expect.poll(() => keys.map((key) => stored.get(key))).toEqual([false, false]);
});
