import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { expect, test } from '../harness/test';

test('a trucker enters a card with a photo, and a planner rejects it and then approves it', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const { shift, plan } = addWorkingShift(db, db.calendar.at(-1, '07:00'));
  const [tons] = db.where('service-type-unit-of-measures', { name: 'Transportation Ton' });
  db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': plan,
    'service-type-unit-of-measure': tons,
  });
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}/time-cards/new`, { as: 'trucker' });
  await page.getByRole('textbox', { name: 'Transportation / Ton' }).fill('84');
  const files = page.locator('input[type=file]');
  await files.setInputFiles({
    name: 'card.exe',
    mimeType: 'application/octet-stream',
    buffer: Buffer.from('x'),
  });
  await expect(page.getByText('This file type is not allowed')).toBeVisible();
  await press('Remove card.exe');
  await files.setInputFiles({ name: 'card.png', mimeType: 'image/png', buffer: Buffer.from('x') });
  await press('Create');
  await press('Submit');
  await expect(page.getByRole('button', { name: 'Unsubmit' })).toBeVisible();
  await expect(page.getByRole('link', { name: 'card.png' }).first()).toBeVisible();
  await expect(page.getByRole('table')).toHaveCount(1);

  await visit(
    `/browse/branches/1/time-card-management?startOn=${plan.text('start-on')}&selectedPlanId=${plan.id}`,
    { as: 'planner' },
  );
  const review = () => press(shift.one('seller-operations-contact')?.text('name') ?? '');
  await review();
  await page.getByRole('textbox', { name: 'Comment' }).fill('The <b>end</b> is missing');
  for (const action of ['Reject', 'Submit', 'Approve']) {
    await press(action);
    // A card that has been decided folds by itself.
    await expect(page.getByRole('textbox', { name: 'Comment' })).toBeHidden();
    await review();
  }

  await expect(page.getByRole('button', { name: 'Audit' })).toBeVisible();
  await expect(page.getByText('The <b>end</b> is missing')).toBeVisible();
  expect(shift.many('time-cards.time-card-status-changes').map((change) => change.text('status'))).toEqual([
    'submitted',
    'rejected',
    'submitted',
    'approved',
  ]);
});
