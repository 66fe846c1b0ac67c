import { addPlan } from '@demo/domains/plans/add-plan';
import { expect, test } from '../harness/test';

test('a plan is submitted, approved, held, released, discussed and cancelled, and its feed tells the story', async ({
  page,
  visit,
  demo,
}) => {
  const plan = addPlan(demo.db.get('job-sites', 1), { status: 'editing' });
  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan.id}`, { as: 'planner' });

  const dialog = page.getByRole('dialog');
  const feed = page.getByRole('main').getByRole('list', { name: 'Activity' });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  async function choose(name: string) {
    await press('More actions');
    await page.getByRole('menuitem', { name }).click();
  }

  await press('Submit');
  await press('Submit Plan');
  await expect(feed).toContainText('Submitted');

  await press('Approve');
  await dialog.getByRole('textbox', { name: 'Comment' }).fill('Looks right.');
  await press('Approve Plan');
  await expect(feed).toContainText('Looks right.');

  await choose('Put on Hold');
  await dialog.getByRole('textbox', { name: 'Comment' }).fill('Rain until nine.');
  await press('Put on Hold');
  await expect(feed).toContainText('This job is on hold. Rain until nine.');

  await press('Remove Hold');
  await expect(feed).toContainText('This job is no longer on hold.');
  await expect(page.getByText('This plan is on hold')).toBeHidden();

  await page.getByRole('textbox', { name: 'Comment' }).fill('The mat is drying out.');
  await press('Add Comment');
  await expect(feed).toContainText('The mat is drying out.');

  await page.getByRole('radio', { name: 'Broadcast' }).click();
  await page.getByRole('textbox', { name: 'Message' }).fill('Use the north gate.');
  await press('Send');
  await expect(feed).toContainText('Use the north gate.');

  await choose('Cancel Plan');
  await press('Cancel Plan');
  await expect(dialog).toContainText("Reason can't be blank");
  await dialog.getByRole('combobox', { name: 'Reason' }).click();
  await page.getByRole('option', { name: 'Weather' }).click();
  await press('Cancel Plan');
  await expect(feed).toContainText('Reason: Weather');
  expect(plan.text('status')).toBe('cancelled');

  await page.reload();
  await expect(feed.getByRole('listitem')).toHaveCount(7);
});
