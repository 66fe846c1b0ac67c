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

test('a tab with unsaved work sends nothing in the name of the user whom another tab acts as', async ({
  page,
  context,
  visit,
  demo,
}) => {
  await visit('/browse/users/5', { as: 'admin' });
  const other = await context.newPage();
  await other.goto('/#/browse/branches/1/customers/1/job-production-plans/new');
  const name = other.getByRole('textbox', { name: 'Job name' });
  await name.fill('Elm Street');
  other.on('dialog', (dialog) => dialog.dismiss());

  const sent: string[] = [];
  await page.getByRole('button', { name: 'Masquerade' }).click();
  await expect(page.getByText('Masquerading as Dale Kowalczyk')).toBeVisible();
  await expect(other.getByRole('button', { name: 'Login Again' })).toBeVisible();
  other.on('request', (request) => {
    if (request.headers().authorization?.includes(demo.accessTokenFor('admin@example.com')))
      sent.push(request.url());
  });
  await expect(name).toHaveValue('Elm Street');
  await name.fill('Elm Street North');
  await name.blur();
  await expect(name).toHaveValue('Elm Street North');
  expect(sent).toEqual([]);
});
