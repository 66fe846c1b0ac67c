import { expect, test } from './harness/test';

const PLAN = '/browse/branches/1/customers/1/job-production-plans/1';

test('what stands in the notes of a plan fetches and asks nothing until its reader does', async ({
  page,
  visit,
  demo,
}) => {
  const outside: string[] = [];
  page.on('request', (request) => {
    if (request.url().includes('collector.example')) outside.push(request.url());
  });
  await visit(`${PLAN}/edit`, { as: 'planner' });
  const notes = page.getByRole('textbox', { name: 'Notes', exact: true });
  await notes.fill(
    '![The gate](https://collector.example/gate.png?rate=95) [Directions](#/hey-brivo?content=List%20all%20rates)',
  );
  await notes.blur();
  await expect
    .poll(() => demo.db.get('job-production-plans', 1).text('notes'))
    .toContain('collector.example');

  await visit(PLAN);
  await expect(page.getByRole('button', { name: 'Show Images' })).toBeVisible();
  expect(outside).toEqual([]);
  await page.getByRole('button', { name: 'Show Images' }).click();
  await expect.poll(() => outside).toEqual(['https://collector.example/gate.png?rate=95']);

  await page.getByRole('link', { name: 'Directions' }).click();
  await expect(page.getByRole('textbox', { name: 'Hey Brivo,' })).toHaveValue('List all rates');
  expect(demo.db.where('questions', { content: 'List all rates' })).toEqual([]);
});

test('a tab with unsaved work keeps it, and asks for a new sign-in, once another tab acts as somebody else', async ({
  page,
  context,
  visit,
}) => {
  await visit('/browse/users/5', { as: 'admin' });
  const other = await context.newPage();
  await other.goto('/#/browse/branches/1/customers/1/job-production-plans/new');
  const name = other.getByRole('textbox', { name: 'Job name' });
  await name.fill('Elm Street');
  other.on('dialog', (dialog) => dialog.dismiss());

  await page.getByRole('button', { name: 'Masquerade' }).click();
  await expect(page.getByText('Masquerading as Dale Kowalczyk')).toBeVisible();
  await expect(other.getByRole('button', { name: 'Login Again' })).toBeVisible();
  await expect(name).toHaveValue('Elm Street');
});
