import { DEMO_USERS } from '@demo/demo-users';
import { expect, test } from '../harness/test';

test('a trucker accepts an offer and mans one of its shifts, and a driver who waited for another gets it', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const [plan] = db.where('job-production-plans', {
    'job-name': 'Evening Patching',
    'start-on': db.calendar.day(1),
  });
  const [tender] = db.where('broker-tenders', { job: plan?.one('zombie-job'), status: 'offered' });
  const [shift, other] = tender?.many('tender-job-schedule-shifts') ?? [];
  const waiting = {
    jobScheduleShiftId: other?.one('job-schedule-shift')?.id,
    driverId: String(DEMO_USERS.driver.id),
    autoAcceptTender: false,
  };
  const dialog = page.getByRole('dialog');

  await visit(`/browse/tenders/${tender?.id}`, { as: 'trucker' });
  await page.getByRole('link', { name: 'Change financial contact' }).click();
  await page.getByRole('combobox', { name: 'Financial contact' }).click();
  await page.getByRole('option').first().click();
  await page.getByRole('button', { name: 'Update', exact: true }).click();
  await expect(page.getByRole('link', { name: 'Change financial contact' })).toBeVisible();
  const contact = tender?.one('seller-financial-contact')?.text('name') ?? 'nobody';
  await expect(page.getByText(contact, { exact: true })).toBeVisible();

  // Right before the acceptance, while the queue still checks every few seconds.
  await page.evaluate(
    (queue) => localStorage.setItem('storage:ui', JSON.stringify({ asyncDriverAssignments: queue })),
    [waiting],
  );
  await page.reload();
  await page.getByRole('button', { name: 'Accept Tender' }).click();
  await dialog.getByRole('button', { name: 'Accept Tender' }).click();
  await expect
    .poll(() => other?.one('seller-operations-contact')?.id, { timeout: 60_000 })
    .toBe(waiting.driverId);
  await page.locator(`a[href$="/shifts/${shift?.id}"]`).click();

  for (const kind of ['driver', 'trailer']) {
    await page.getByRole('link', { name: `Choose ${kind}` }).click();
    await page
      .getByRole('list', { name: `${kind}s` })
      .getByRole('button')
      .last()
      .click();
    await expect(page.getByRole('button', { name: 'Remove' })).toBeVisible();
    await page.getByRole('button', { name: 'Update', exact: true }).click();
    await expect(page.getByRole('heading', { name: 'Assignment' })).toBeVisible();
  }

  await page.reload();
  await expect(
    page.getByText(shift?.one('seller-operations-contact')?.text('name') ?? 'nobody').first(),
  ).toBeVisible();
  await expect(page.getByRole('link', { name: 'Change trailer' })).toBeVisible();
});
