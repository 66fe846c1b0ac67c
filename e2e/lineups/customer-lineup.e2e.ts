import { addPlan } from '@demo/domains/plans/add-plan';
import { expect, test } from '../harness/test';
import { lineupPage } from './lineup-page';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

test('a customer keeps a lineup of its own, from its first plan to its end', async ({
  page,
  visit,
  demo,
}) => {
  test.setTimeout(100_000);
  const { db } = demo;
  const { click } = lineupPage(page);
  const CUSTOMER = '/browse/branches/1/customers/1';
  const tomorrow = db.calendar.day(1);

  for (const plan of db.all('job-production-plans')) plan.set({ 'is-notifying-crew': false });
  await visit(`${CUSTOMER}/lineups/new?date=${tomorrow}&hour=8`, { as: 'customer' });
  await expect(page.getByText('Day Crews')).toBeVisible();
  await page.getByRole('textbox', { name: 'Name' }).fill('Second Crew');
  await click('Create');
  await expect(page.getByText('No plans lined up yet')).toBeVisible();
  const address = page.url();

  const plan = addPlan(db.get('job-sites', 1), {
    'job-name': 'Curb Ramps',
    'start-on': tomorrow,
    status: 'approved',
  });
  await visit(`${CUSTOMER}/job-production-plans/${plan.id}/edit`);
  await page
    .getByRole('listitem')
    .filter({ hasText: 'Second Crew' })
    .getByRole('button', { name: 'Add Plan' })
    .click();
  await expect(page.getByText('This plan is on it.')).toBeVisible();

  await page.goto(address);
  await click('Notify All');
  await expect(page.getByText(/^(\d+) of \1 crews? notified/)).toBeVisible();
  await click('More actions');
  await page.getByRole('menuitem', { name: 'Send Summary' }).click();
  await click('Send');
  await expect(page.getByText('The lineup summary was queued to be sent.')).toBeVisible();

  await click('More actions');
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await click('Delete Lineup');
  await expect(page.getByRole('heading', { name: 'Lineups' })).toBeVisible();
  await expect(page.getByText('Second Crew')).toHaveCount(0);
});
