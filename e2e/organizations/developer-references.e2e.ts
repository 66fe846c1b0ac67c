import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

test("a planner gives a plan its developer's contract number", async ({ page, visit, demo }) => {
  demo.db.add('developer-reference-types', {
    developer: 1,
    name: 'Bond Number',
    'subject-types': ['Project'],
  });
  demo.db.add('developer-references', {
    'developer-reference-type': 1,
    subject: 'Project|1',
    value: 'PROJECT-1',
  });
  await visit('/browse/branches/1/customers/1/job-production-plans/1/edit', { as: 'planner' });

  await page.getByRole('button', { name: 'New Reference' }).click();
  const dialog = page.getByRole('dialog', { name: 'New Reference' });
  await dialog.getByRole('combobox', { name: 'Type' }).click();
  await expect(page.getByRole('option')).toHaveText(['Contract Number', 'Section Number']);
  await page.getByRole('option', { name: 'Contract Number' }).click();
  await dialog.getByRole('textbox', { name: 'Value' }).fill('C-77');
  await dialog.getByRole('button', { name: 'Create' }).click();

  await expect(page.getByRole('row', { name: 'Contract Number' })).toContainText('C-77');
  await expect(page.getByText('PROJECT-1')).toHaveCount(0);
  expect(demo.db.all('developer-references').at(-1)?.one('subject')).toBe(
    demo.db.get('job-production-plans', 1),
  );
});
