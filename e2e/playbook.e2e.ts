import { expect, test } from './harness/test';

test('a planner starts an objective from a play, with one key result refused at first, and follows it', async ({
  page,
  visit,
  demo,
}) => {
  const count = demo.db.all('objectives').length;
  await visit('/browse/branches/1/vantrel', { as: 'planner' });
  await page.getByRole('button', { name: 'New Objective' }).click();
  await page.getByRole('button', { name: /^One more hour/ }).click();

  const form = page.getByRole('dialog', { name: 'New Objective' });
  await form.getByLabel('Owner').first().click();
  await page.getByRole('option', { name: 'Omar Whitlock' }).click();
  demo.faults.add({
    method: 'POST',
    path: '/v1/key-results',
    status: 422,
    detail: 'Say it shorter',
    times: 1,
  });
  await form.getByRole('button', { name: 'Create' }).click();
  await expect(form.getByText('Say it shorter').first()).toBeVisible();

  await form.getByRole('button', { name: 'Create' }).click();
  await expect(form).toBeHidden();
  expect(demo.db.all('objectives')).toHaveLength(count + 1);
  expect(demo.db.all('objectives').at(-1)?.many('key-results')).toHaveLength(2);

  await page.getByRole('combobox', { name: 'Owner' }).click();
  await page.getByRole('option', { name: 'Omar Whitlock' }).click();
  await expect(page.getByRole('button', { name: /^Actions for Paperless/ })).toBeVisible();
  await expect(page.getByRole('button', { name: /^Actions for One more hour/ })).toBeVisible();

  await page.getByRole('button', { name: /^Details of One more hour/ }).click();
  await page.getByRole('button', { name: /^Waits/ }).click();
  const waits = page.getByRole('form', { name: /three longest waits/ });
  await waits.getByLabel('Done (%)').fill('40');
  await waits.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('progressbar', { name: /^Progress of One more hour/ })).toHaveAttribute(
    'aria-valuenow',
    '20',
  );

  await page.getByRole('button', { name: /^Staggering/ }).click();
  await page
    .getByRole('form', { name: /staggered/ })
    .getByRole('button', { name: 'Scrap' })
    .click();
  await expect(page.getByRole('progressbar', { name: /^Progress of One more hour/ })).toHaveAttribute(
    'aria-valuenow',
    '40',
  );
});
