import { expect, test } from '../harness/test';

test("a trucker's manager can no longer edit a certification that the branch has approved", async ({
  page,
  visit,
  demo,
}) => {
  async function choose(name: string, option: string) {
    await page.getByRole('combobox', { name }).click();
    await page.getByRole('option', { name: option }).click();
  }

  await visit('/browse/branches/1/truckers/1/certifications', { as: 'trucker' });
  await page.getByRole('link', { name: 'New Certification' }).click();
  await choose('Certification type', 'Certificate of Insurance');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(
    page.getByText('Expires at is required for this type of certification.').first(),
  ).toBeVisible();

  await page.getByRole('button', { name: 'Expire after one year' }).click();
  await choose('Status', 'Submitted');
  await page.getByRole('button', { name: 'Create', exact: true }).click();

  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Add Files' }).click();
  await (
    await chooser
  ).setFiles({ name: 'policy.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') });
  await expect(page.getByRole('list', { name: 'Attachments' })).toContainText('policy.pdf');

  const address = `/browse/branches/1/truckers/1/certifications/${demo.db.all('certifications').at(-1)?.id}`;

  await visit(address, { as: 'planner' });
  await page.getByRole('link', { name: 'Edit' }).click();
  await choose('Status', 'Approved');
  await page.getByRole('button', { name: 'Update', exact: true }).click();
  await expect(page.getByRole('list', { name: 'Attachments' })).toContainText('policy.pdf');
  await expect(page.getByRole('main')).toContainText('Approved');

  await visit(`${address}/edit`, { as: 'trucker' });
  await expect(
    page.getByText('You are not permitted to edit the certification due to its current status.'),
  ).toBeVisible();
  await expect(page).toHaveURL(new RegExp(`${address}$`));
});

test('a branch requires a type of certification, and drops the requirement again', async ({
  page,
  visit,
}) => {
  await visit('/browse/branches/1/certification-requirements/new', { as: 'planner' });
  await page.getByRole('combobox', { name: 'Certification type' }).click();
  await page.getByRole('option', { name: 'Disadvantaged Business Enterprise' }).click();
  await page.getByRole('button', { name: 'Create', exact: true }).click();

  await page.getByRole('link', { name: 'Edit' }).click();
  await page.getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('button', { name: 'Confirm Delete' }).click();

  await expect(page.getByRole('list', { name: 'Certification requirements' })).toContainText(
    'Signed Hauling',
  );
  await expect(page.getByRole('main')).not.toContainText('Disadvantaged');
});
