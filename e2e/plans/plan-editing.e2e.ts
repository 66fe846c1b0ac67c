import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

const PLANS = '/browse/branches/1/customers/1/job-production-plans';
const SAVE = { method: 'PATCH', path: '/v1/job-production-plans' };

test('three quick changes and a note all reach a slow server', async ({ page, visit, demo }) => {
  await visit(`${PLANS}/1/edit`, { as: 'planner' });
  const plan = demo.db.get('job-production-plans', 1);
  const wasPrevailing = plan.flag('is-prevailing-wage');
  demo.faults.add({ ...SAVE, delay: 1000 });

  await page.getByRole('textbox', { name: 'Job name' }).fill('Elm Street overlay');
  await page.getByRole('textbox', { name: 'Loaded miles' }).fill('17');
  // By key: rows above are still loading, and may push the switch from under the pointer.
  await page.getByRole('switch', { name: 'Prevailing wage' }).press('Space');
  await page.getByRole('textbox', { name: 'Notes', exact: true }).fill('Bring the small roller.');
  await page.getByRole('button', { name: 'Done', exact: true }).click();

  await expect(page).toHaveURL(/job-production-plans\/1$/, { timeout: 15_000 });
  await expect(page.getByText('Saved.')).toBeVisible();
  expect(
    ['job-name', 'explicit-loaded-miles', 'is-prevailing-wage', 'notes'].map((key) => plan.get(key)),
  ).toEqual(['Elm Street overlay', 17, !wasPrevailing, 'Bring the small roller.']);
});

test('a refused change stays in its field, and goes out only when it is asked for again', async ({
  page,
  visit,
  demo,
}) => {
  await visit(`${PLANS}/1/edit`, { as: 'planner' });
  const plan = demo.db.get('job-production-plans', 1);
  const [name, notes] = [plan.text('job-name'), page.getByRole('textbox', { name: 'Notes', exact: true })];
  const save = page.getByRole('button', { name: 'Done', exact: true });
  demo.faults.add({ ...SAVE, status: 422, detail: 'The plan is locked', times: 2 });

  await page.getByRole('textbox', { name: 'Job name' }).fill('Elm Street overlay');
  await notes.focus();
  await expect(page.getByText('The plan is locked')).toBeVisible();

  await page.getByRole('button', { name: 'Start Times' }).click();
  await save.click();
  await expect(page.getByText('Error saving plan.')).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Job name' })).toBeFocused();
  await expect(page.getByText(/^Saved\.?$/)).toHaveCount(0);

  await notes.fill('Bring the small roller.');
  await page.getByRole('button', { name: 'Start Times' }).click();
  await expect.poll(() => plan.text('notes')).toBe('Bring the small roller.');
  expect(plan.text('job-name')).toBe(name);

  await save.click();
  await expect(page.getByText('Saved.')).toBeVisible();
  expect(plan.text('job-name')).toBe('Elm Street overlay');
});

test('a plan is created with a material and shifts, and then starts where the planner says', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const soldOut = db.all('material-types').find((type) => type.many('supply-material-sites')[0]?.id === '1');
  db.add('material-type-unavailabilities', {
    'material-type': soldOut,
    'start-at': db.calendar.at(0, '00:00'),
    'end-at': db.calendar.at(3, '00:00'),
  });
  await visit(`${PLANS}/new?selectedJobSiteId=1`, { as: 'planner' });

  await page.getByRole('textbox', { name: 'Job name' }).fill('Culvert backfill');
  await page.getByRole('textbox', { name: 'Start time' }).fill('06:30');
  await page.getByRole('textbox', { name: 'End time' }).fill('3');
  await page.getByRole('textbox', { name: 'End time' }).blur();
  await expect(page.getByText('8h, 30min in all')).toBeVisible();
  await page.getByRole('button', { name: 'Add Material' }).click();
  await page.getByRole('combobox', { name: 'Material site' }).click();
  await page.getByRole('option', { name: demo.db.get('material-sites', 1).text('name') }).click();
  await page.getByRole('combobox', { name: 'Material', exact: true }).click();
  await page.getByRole('option').first().waitFor();
  await expect(page.getByRole('option', { name: soldOut?.text('name') })).toHaveCount(0);
  await page.getByRole('option').first().click();
  await page.getByRole('textbox', { name: 'Shifts' }).fill('3');
  await page.getByRole('button', { name: 'Create Plan' }).click();
  await expect(page.getByRole('heading', { name: 'Culvert backfill' })).toBeVisible();

  const plan = demo.db.all('job-production-plans').find((row) => row.text('job-name') === 'Culvert backfill');
  expect(plan?.many('job-schedule-shifts')).toHaveLength(3);
  expect(
    plan?.many('job-production-plan-material-types').map((row) => row.one('unit-of-measure')?.text('name')),
  ).toEqual(['Ton']);

  await page.getByRole('searchbox', { name: 'Find a setting' }).fill('start site');
  await expect(page.getByRole('textbox', { name: 'Job name' })).toBeHidden();
  await page.getByRole('combobox', { name: 'Start site' }).click();
  await page.getByRole('option', { name: demo.db.get('job-sites', 1).text('name') }).click();
  await expect.poll(() => plan?.one('start-site')?.reference).toBe('JobSite|1');
});

test('a map that was in a closed section shows its markers when the section opens', async ({
  page,
  visit,
}) => {
  await visit(`${PLANS}/1/edit?s=start_times`, { as: 'planner' });
  const marker = page.getByTitle('North end');

  await page.getByRole('button', { name: 'Next: Materials and Sites' }).click();
  await page.getByRole('region', { name: 'Locations on the map' }).scrollIntoViewIfNeeded();
  await expect(marker).toBeInViewport();

  await marker.click();
  await expect(page.getByRole('dialog').getByRole('textbox', { name: 'Name' })).toHaveValue('North end');
});

test('a plan moves with its shifts, the day follows, and it can be abandoned', async ({
  page,
  visit,
  demo,
}) => {
  await visit(`${PLANS}/1/edit?s=start_times`, { as: 'planner' });
  const plan = demo.db.get('job-production-plans', 1);
  const glance = page.getByRole('region', { name: 'The day at a glance' });
  const shiftStarts = () =>
    plan.many('job-schedule-shifts').map((shift) => Date.parse(shift.text('start-at')));

  const before = shiftStarts();
  const start = Date.parse(plan.text('start-at'));
  await page.getByRole('button', { name: 'Change start time' }).click();
  await page
    .getByRole('dialog')
    .getByRole('textbox', { name: /: time/ })
    .first()
    .fill('08:15');
  await page.getByRole('dialog').getByRole('button', { name: 'Change Schedule' }).click();
  await expect(glance.getByRole('listitem').first()).toHaveAccessibleName(/8:15 AM to /);
  expect(plan.text('start-time')).toBe('08:15');
  const moved = Date.parse(plan.text('start-at')) - start;
  expect(shiftStarts()).toEqual(before.map((at) => at + moved));

  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Abandon Plan' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Abandon Plan' }).click();
  await expect(page.getByText('Abandoned Plan #1')).toBeVisible();
  await expect(page).not.toHaveURL(/edit/);
  expect(plan.text('status')).toBe('abandoned');
});

test('a plan is renamed on the planning board, without leaving it', async ({ page, visit }) => {
  await visit(`${PLANS}/schedule?start-on=2026-06-10&end-on=2026-06-10`, { as: 'planner' });

  await page
    .getByRole('button', { name: /^Actions for .*Orchard Street/ })
    .first()
    .click();
  await page.getByRole('menuitem', { name: 'Quick Edit…' }).click();
  await page.getByRole('textbox', { name: 'Job name' }).fill('Orchard Street, north half');
  await page.getByRole('button', { name: 'Update', exact: true }).click();

  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByRole('listitem').filter({ hasText: 'Orchard Street, north half' })).toBeVisible();
});
