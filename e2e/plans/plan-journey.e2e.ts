import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

test('a planner takes a day from a blank form to a submitted plan', async ({ page, visit, demo }) => {
  test.slow();

  const { db } = demo;
  const source = db.get('job-production-plans', 1).set({ 'job-name': 'Alder Loop' });
  const site = db.get('material-sites', 1).text('name');

  const dialog = page.getByRole('dialog');
  const rowsOf = (name: string) => page.getByRole('list', { name, exact: true }).getByRole('listitem');
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();
  const type = (name: string | RegExp, text: string) => page.getByRole('textbox', { name }).last().fill(text);

  async function choose(name: string | RegExp, option: string | RegExp) {
    await page.getByRole('combobox', { name }).last().click();
    await page.getByRole('option', { name: option }).first().click();
  }

  async function closeDialogWith(name: string | RegExp) {
    await dialog.getByRole('button', { name, exact: true }).click();
    await expect(dialog).toHaveCount(0);
  }

  async function addSegment(tons: string, rate: string) {
    await press('Add Segment');
    await type('Quantity', tons);
    await type(/^Rate/, rate);
    await closeDialogWith('Create');
  }

  await test.step('create it, with two staggered shifts', async () => {
    await visit('/browse/branches/1/customers/1/job-production-plans', { as: 'planner' });
    await page.getByRole('link', { name: 'New Plan' }).first().click();

    await type('Job name', 'Depot Lane');
    await choose('Job site', db.get('job-sites', 1).text('name'));
    await type('Start date', db.calendar.day(60));
    await page.getByRole('textbox', { name: 'Start time' }).fill('07:00');
    await type('Number of shifts', '2');
    await type('Between groups', '10');
    await page.getByText('Manage the crew and equipment').click();
    await press('Create Plan');

    await expect(rowsOf('Shifts')).toHaveText([/7:00 AM/, /7:10 AM/]);
  });

  await test.step('add a material, two segments and a pause', async () => {
    await press('Materials and Sites');
    await press('Add Material');
    await choose('Material site', site);
    await choose('Material type', /./);
    await type('Quantity', '500');
    await closeDialogWith('Create');

    await press('Planning');
    await press('Add Trailer');
    await choose('Trailer classification', 'Live Bottom');
    await closeDialogWith('Create');

    await addSegment('300', '150');
    await press('Add Pause');
    await type('Length', '30');
    await closeDialogWith('Create');
    await addSegment('200', '200');
  });

  await test.step('add shifts, and cancel one', async () => {
    await press('Add Shifts');
    await type('Number of shifts', '2');
    await type('Between groups', '20');
    await closeDialogWith('Add 2 Shifts');

    await rowsOf('Shifts')
      .filter({ hasText: '7:10 AM' })
      .getByRole('button', { name: 'More actions' })
      .click();
    await page.getByRole('menuitem', { name: 'Cancel Shift' }).click();
    await press('Cancel shift');
    await expect(rowsOf('Shifts')).toHaveCount(3);
  });

  await test.step('copy a crew, add to it and name a risk', async () => {
    await press('Crew and Equipment');
    await press('Copy from Another Plan');
    await page.getByRole('radio', { name: 'Search' }).click();
    await page.getByRole('searchbox', { name: 'Job name or number' }).fill('Alder Loop');
    await dialog.getByRole('button', { name: 'Alder Loop' }).click();
    await closeDialogWith(/^Copy \d+ Requirements/);

    await press('Add Labor');
    await choose('Classification', 'Flagger');
    await press('Add Unassigned');
    await expect(dialog).toContainText(`${source.many('labor-requirements').length + 1} labor requirements`);
    await closeDialogWith('Done');

    await press('Safety Planning');
    await type('Risk', 'Live traffic');
    await press('Add Risk');
    await expect(rowsOf('Safety risks')).toHaveCount(1);
    await press('All Sections');
  });

  await test.step('find all of it after a reload', async () => {
    await expect(page).toHaveURL(/edit$/);
    await page.reload();

    await expect(rowsOf('Materials')).toHaveText([/500 ton/]);
    await expect(rowsOf('Material sites')).toContainText([site]);
    await expect(rowsOf('Segments')).toHaveText([
      /7:00 AM to 9:00 AM/,
      /Pause.*9:00 AM to 9:30 AM/,
      /9:30 AM to 10:30 AM/,
    ]);
    await expect(rowsOf('Shifts')).toHaveText([/7:00 AM/, /7:00 AM/, /7:20 AM/]);
    await expect(rowsOf('Labor requirements')).toHaveCount(source.many('labor-requirements').length + 1);
    await expect(rowsOf('Safety risks')).toHaveText(['Live traffic']);
  });

  await test.step('submit it', async () => {
    await press('Done');
    await press('Submit');
    await closeDialogWith('Submit Plan');

    const [plan] = db.where('job-production-plans', { 'job-name': 'Depot Lane' });
    expect(plan?.text('status')).toBe('submitted');
  });
});
