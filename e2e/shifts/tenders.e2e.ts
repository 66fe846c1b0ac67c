import { expect, test } from '../harness/test';

test('a trucker accepts an offer and mans one of its shifts, which holds after a reload', async ({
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
  const shift = tender?.one('tender-job-schedule-shifts');
  const dialog = page.getByRole('dialog');

  await visit(`/browse/tenders/${tender?.id}`, { as: 'trucker' });
  await page.getByRole('button', { name: 'Accept Tender' }).click();
  await dialog.getByRole('button', { name: 'Accept Tender' }).click();
  await page.locator(`a[href$="/shifts/${shift?.id}"]`).click();

  for (const kind of ['driver', 'trailer']) {
    await page.getByRole('link', { name: `Choose ${kind}` }).click();
    await page
      .getByRole('list', { name: `${kind}s` })
      .getByRole('button')
      .last()
      .click();
    await expect(page.getByRole('button', { name: 'Remove' })).toBeVisible();
    await page.getByRole('button', { name: 'Save', exact: true }).click();
    await expect(page.getByRole('heading', { name: 'Assignment' })).toBeVisible();
  }

  await page.reload();
  await expect(
    page.getByText(shift?.one('seller-operations-contact')?.text('name') ?? 'nobody').first(),
  ).toBeVisible();
  await expect(page.getByRole('link', { name: 'Change trailer' })).toBeVisible();
});
