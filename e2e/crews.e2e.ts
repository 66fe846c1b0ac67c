import type { Row, Rows, Values } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './harness/test';

// The server may send less than was asked for.
test.use({ pageCap: 10 });

const CUSTOMER = '/browse/branches/1/customers/1';
const [THURSDAY, FRIDAY, SATURDAY, MONDAY] = ['2031-06-05', '2031-06-06', '2031-06-07', '2031-06-09'];
const DAYS = `startOn=${THURSDAY}&endOn=2031-06-12`;

const foremanOf = (db: Rows) => db.where('labor-classifications', { name: 'Foreman' })[0];

function hire(db: Rows, nickname: string): Row {
  const user = db.add('users', { name: nickname });
  db.add('memberships', { user, organization: 'Customer|1' });

  return db.add('laborers', {
    user,
    organization: 'Customer|1',
    nickname,
    'labor-classification': foremanOf(db),
  });
}

const addNamedPlan = (db: Rows, name: string, values: Values = {}) =>
  addPlan(db.get('job-sites', 1), {
    'job-name': name,
    'start-on': THURSDAY,
    'start-time': '07:00',
    status: 'editing',
    'is-managing-crew-requirements': true,
    ...values,
  });

const addRequirement = (db: Rows, plan: Row, resource?: Row) =>
  db.add('labor-requirements', {
    'job-production-plan': plan,
    'resource-classification': foremanOf(db),
    'is-validating-overlapping': true,
    resource,
  });

/** As text: comparing rows would compare the whole company, while the server waits. */
const crewOf = (row: Row) =>
  row
    .many('labor-requirements.resource')
    .map((each) => each.text('nickname'))
    .join(', ');

/** Drags the way a hand does: the kit picks up only after some movement, and not what was drawn anew just then. */
async function drag(page: Page, item: Locator, target: Locator, hint: string): Promise<void> {
  await expect(async () => {
    await page.mouse.up();
    await item.hover();
    await page.mouse.down();
    await target.hover();
    await expect(page.locator('[data-drag-cargo]')).toContainText(hint, { timeout: 2000 });
  }).toPass({ timeout: 20_000 });
  await page.mouse.up();
}

test('a planner staffs a day, switches on notifying, and sees an absence make the day short', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const elm = addNamedPlan(db, 'Elm Court', { 'is-notifying-crew': false });
  hire(db, 'Ann Reed');
  const person = addRequirement(db, elm);
  const machineKind = db.where('equipment-classifications', { name: 'Paver' })[0];
  const machine = db.add('equipment-requirements', {
    'job-production-plan': elm,
    'resource-classification': machineKind,
  });

  await visit(`${CUSTOMER}/crew-calendar?startOn=${THURSDAY}&endOn=${THURSDAY}`, { as: 'planner' });
  const crews = page.getByRole('complementary', { name: 'Crews' });

  await drag(
    page,
    crews.getByText('Ann Reed'),
    page.getByRole('button', { name: 'Foreman on Elm Court: open' }),
    'Assign Ann Reed to Elm Court',
  );
  await expect(page.getByRole('button', { name: 'Foreman on Elm Court: Ann Reed' })).toBeVisible();
  await expect.poll(() => person.one('resource')?.text('nickname')).toBe('Ann Reed');

  // The list holds only pavers for as long as the paver's place is carried.
  const open = page.getByRole('button', { name: 'Paver on Elm Court: open' });
  await open.hover();
  await page.mouse.down();
  await page.mouse.move(600, 400, { steps: 5 });
  await expect(crews.getByText('Ann Reed')).toBeHidden();
  await crews.getByText('Paver 1', { exact: true }).hover();
  await page.mouse.up();
  await expect(page.getByRole('button', { name: 'Paver on Elm Court: Paver 1' })).toBeVisible();
  expect(machine.one('resource')?.text('nickname')).toBe('Paver 1');

  await page.getByRole('radio', { name: 'Notifications' }).click();
  await page.getByRole('switch', { name: 'Notify the crew of Elm Court' }).click();
  await expect.poll(() => elm.flag('is-notifying-crew')).toBe(true);

  const foremen = db
    .where('laborers', { organization: 'Customer|1', 'is-active': true })
    .filter((row) => row.one('labor-classification') === foremanOf(db));
  for (const index of foremen.keys()) if (index > 0) addRequirement(db, addNamedPlan(db, `Job ${index}`));

  await page.getByRole('button', { name: 'Add Time Off' }).click();
  await page.getByRole('combobox', { name: 'Laborers' }).click();
  await page.getByRole('option', { name: 'Ann Reed' }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByRole('dialog')).toBeHidden();

  await page.getByRole('link', { name: 'Monitor' }).click();
  await expect(page.getByRole('button', { name: /^Foreman, Thu, Jun 5: .*over-requested/ })).toBeVisible();
});

const cell = (page: Page, row: string, day: string) =>
  page.getByRole('group', { name: `${row}, ${day}`, exact: true });

test('a dispatcher moves, clones and drafts plans, and changes several at once', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const ann = hire(db, 'Ann Reed');
  hire(db, 'Bob Stone');
  const project = db.get('projects', 1);
  const elm = addNamedPlan(db, 'Elm Court', { project });
  const oak = addNamedPlan(db, 'Oak Lane', { 'start-on': FRIDAY, project });
  addRequirement(db, elm, ann);
  addRequirement(db, oak, ann);

  await visit(`${CUSTOMER}/board?${DAYS}`, { as: 'planner' });
  const card = (row: string, day: string, name: string) =>
    cell(page, row, day).locator('[data-plan-id]').filter({ hasText: name });

  // A day on, and to another foreman. The mini map takes drops, too.
  await page.getByRole('button', { name: 'Mini map' }).click();
  await drag(
    page,
    card('Ann Reed', 'Thu, Jun 5', 'Elm Court'),
    cell(page, 'Bob Stone', 'Fri, Jun 6'),
    'Move to Fri',
  );
  await expect(card('Bob Stone', 'Fri, Jun 6', 'Elm Court')).toBeVisible();
  await expect.poll(() => crewOf(elm)).toBe('Bob Stone');
  expect(elm.text('start-on')).toBe(FRIDAY);
  await page.getByRole('button', { name: 'Mini map' }).click();

  // Onto somebody who is busy: the clash is named, and nothing happens until it is agreed to.
  await drag(
    page,
    card('Bob Stone', 'Fri, Jun 6', 'Elm Court'),
    cell(page, 'Ann Reed', 'Fri, Jun 6'),
    'Assign to Ann',
  );
  const waiting = card('Ann Reed', 'Fri, Jun 6', 'Elm Court');
  await expect(waiting).toContainText('Ann Reed is on Oak Lane until');
  await expect.poll(() => crewOf(elm)).toBe('Bob Stone');
  await waiting.getByRole('button', { name: 'Cancel' }).click();
  await expect(card('Bob Stone', 'Fri, Jun 6', 'Elm Court')).toBeVisible();

  // By keys, as a copy.
  const countBefore = db.all('job-production-plans').length;
  await card('Bob Stone', 'Fri, Jun 6', 'Elm Court')
    .getByRole('button', { name: 'Pick up Elm Court' })
    .focus();
  for (const key of ['Enter', 'ArrowRight', 'c']) await page.keyboard.press(key);
  await expect(card('Bob Stone', 'Sat, Jun 7', 'Elm Court')).toBeVisible();
  expect(db.all('job-production-plans')).toHaveLength(countBefore + 1);

  // Commits one draft and drops another.
  await page.getByRole('switch', { name: 'Draft mode' }).click();
  await drag(
    page,
    card('Ann Reed', 'Fri, Jun 6', 'Oak Lane'),
    cell(page, 'Ann Reed', 'Sat, Jun 7'),
    'Move to Sat',
  );
  await card('Ann Reed', 'Sat, Jun 7', 'Oak Lane').getByRole('button', { name: 'Drop' }).click();
  await expect(card('Ann Reed', 'Fri, Jun 6', 'Oak Lane')).toBeVisible();
  await drag(
    page,
    card('Ann Reed', 'Fri, Jun 6', 'Oak Lane'),
    cell(page, 'Ann Reed', 'Sat, Jun 7'),
    'Move to Sat',
  );
  expect(oak.text('start-on')).toBe(FRIDAY);
  await card('Ann Reed', 'Sat, Jun 7', 'Oak Lane').getByRole('button', { name: 'Commit' }).click();
  await expect.poll(() => oak.text('start-on')).toBe(SATURDAY);

  // The project's plans from here on, over the weekend: first tried, then moved.
  await expect(
    card('Ann Reed', 'Sat, Jun 7', 'Oak Lane').getByRole('button', { name: 'Commit' }),
  ).toBeHidden();
  await card('Bob Stone', 'Fri, Jun 6', 'Elm Court').hover();
  await card('Bob Stone', 'Fri, Jun 6', 'Elm Court')
    .getByRole('button', { name: 'Actions for Elm Court' })
    .click();
  await page.getByRole('menuitem', { name: 'Move…' }).click();
  await page.getByRole('button', { name: /Monday, June 9/ }).click();
  await page.getByRole('button', { name: 'Move the Whole Project…' }).click();
  for (const name of ['Skip Saturdays', 'Skip Sundays']) await page.getByRole('switch', { name }).click();

  // A last day that cannot be read is not the same as none.
  const changeSets = () => db.all('job-production-plan-change-sets').length;
  const triedBefore = changeSets();
  const until = page.getByRole('textbox', { name: 'Until' });
  await until.fill('6/31');
  await page.getByRole('button', { name: 'Dry Run: 1 day later' }).click();
  await expect(until).toHaveAttribute('aria-invalid', 'true');
  await until.fill('');

  await page.getByRole('button', { name: 'Dry Run: 1 day later' }).click();
  // The plan's copy from Saturday arrives on the same Monday.
  await page.getByRole('button', { name: 'Move 3 Plans and Book Them Twice' }).click();
  await expect.poll(() => elm.text('start-on')).toBe(MONDAY);
  // Tried, tried again before it is applied, and applied.
  expect(changeSets()).toBe(triedBefore + 3);
  await page.keyboard.press('Escape');

  // The plan's copy from Saturday has moved along.
  await page.reload();
  await expect(card('Bob Stone', 'Mon, Jun 9', 'Elm Court')).toHaveCount(2);

  // Three at once, of which the server refuses one.
  const three = [THURSDAY, FRIDAY, SATURDAY].map((day, index) =>
    addNamedPlan(db, ['Ash', 'Birch', 'Fir'][index] ?? '', { 'start-on': day }),
  );
  await page.getByRole('button', { name: 'Reload' }).click();
  await page.getByRole('button', { name: 'Select Plans' }).click();
  for (const name of ['Ash', 'Birch', 'Fir'])
    await page.getByRole('checkbox', { name: `Select ${name}` }).click();

  const choose = async (action: string) => {
    await page.getByRole('combobox', { name: 'Action' }).click();
    await page.getByRole('option', { name: action, exact: true }).click();
  };

  await choose('Assign laborer or equipment…');
  await page.getByRole('combobox', { name: 'Laborer or equipment' }).click();
  await page.getByRole('option', { name: 'Bob Stone' }).click();
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(three.map(crewOf)).toEqual(['Bob Stone', 'Bob Stone', 'Bob Stone']);

  await choose('Import a crew…');
  await page.getByRole('radio', { name: 'Latest' }).click();
  await page.getByRole('dialog').getByText('Oak Lane').click();
  await page.getByRole('button', { name: 'Copy 1 Requirement' }).click();
  await expect(page.getByText('Crew copied.')).toBeVisible();
  expect(three.map(crewOf)).toEqual(three.map(() => 'Bob Stone, Ann Reed'));

  await choose('Unassign laborer or equipment…');
  await page.getByRole('combobox', { name: 'Laborer or equipment' }).click();
  await page.getByRole('option', { name: 'Ann Reed' }).click();
  await expect(page.getByText('3 plans to change')).toBeVisible();
  await page.getByRole('button', { name: 'Apply' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  expect(three.map(crewOf)).toEqual(['Bob Stone', 'Bob Stone', 'Bob Stone']);

  demo.faults.add({
    method: 'PATCH',
    path: `/v1/job-production-plans/${three[1]?.id}`,
    status: 422,
    detail: 'Resource must not be unavailable | {broken <b>by</b>',
    times: 1,
  });
  await choose('Set start time, color…');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox', { name: 'Set' }).click();
  await page.getByRole('option', { name: 'Start time at the job site' }).click();

  const time = dialog.getByRole('textbox', { name: 'Start time at the job site' });
  const saves = () => demo.requests.filter(({ method }) => method === 'PATCH').length;
  const savesBefore = saves();
  await time.fill('half past');
  await dialog.getByRole('button', { name: 'Apply' }).click();
  await expect(time).toHaveAttribute('aria-invalid', 'true');
  expect(saves()).toBe(savesBefore);

  await time.fill('9:30 AM');
  await dialog.getByRole('button', { name: 'Apply' }).click();
  await expect(dialog.getByText('Resource must not be unavailable | {broken <b>by</b>')).toBeVisible();
  expect(three.map((row) => row.text('explicit-job-site-start-time'))).toEqual(['09:30', '', '09:30']);

  await dialog.getByRole('button', { name: 'Try Again' }).click();
  await expect(dialog).toBeHidden();
  expect(three[1]?.text('explicit-job-site-start-time')).toBe('09:30');

  // A refused change of status names its plan, and the next try is for that one alone.
  demo.faults.add({
    path: '/v1/job-production-plan-submissions',
    status: 422,
    detail: 'No trucks',
    times: 1,
  });
  await choose('Change status…');
  await dialog.getByRole('combobox', { name: 'What to do' }).click();
  await page.getByRole('option', { name: /^Submit/ }).click();
  await dialog.getByRole('button', { name: 'Submit 3 Plans' }).click();
  await expect(dialog.getByText(/(Ash|Birch|Fir).*: No trucks/)).toBeVisible();
  await dialog.getByRole('button', { name: 'Submit Plan' }).click();
  await expect(dialog).toBeHidden();
  expect(three.map((row) => row.text('status'))).toEqual(['submitted', 'submitted', 'submitted']);
});

test('a customer hires somebody, assigns them from their own schedule, and plans a job from their row on the board', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const zora = db.add('users', { name: 'Zora Quill' });
  db.add('customer-memberships', { organization: 'Customer|1', kind: 'operations', user: zora });
  const elm = addNamedPlan(db, 'Elm Court', { status: 'approved' });
  addRequirement(db, elm);
  const credential = db.where('user-credential-classifications', { organization: 'Customer|1' })[0];

  await visit(`${CUSTOMER}/laborers/new`, { as: 'customer' });
  await page.getByRole('combobox', { name: 'Member' }).click();
  await page.keyboard.type('zora');
  await page.getByRole('option', { name: 'Zora Quill' }).click();
  const classify = async (index: number, name: string) => {
    await page.getByRole('combobox', { name: 'Classification' }).nth(index).click();
    await page.getByRole('option', { name, exact: true }).click();
  };
  await classify(0, 'Foreman');
  await page.getByRole('button', { name: 'Add Classification' }).click();
  await classify(1, 'Flagger');
  await page.getByRole('combobox', { name: 'Add a credential' }).click();
  await page.getByRole('option', { name: credential?.text('name') }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Laborer Added')).toBeVisible();
  expect(db.where('laborers', { user: zora })).toHaveLength(2);

  await visit(`${CUSTOMER}/laborers/${zora.id}?startOn=${THURSDAY}&endOn=${THURSDAY}`);
  await page.getByRole('switch', { name: 'Assignment options' }).click();
  const day = page.getByRole('region', { name: 'Thursday, Jun 5' });
  await day.getByRole('button', { name: 'Assign', exact: true }).click();
  await expect(day.getByRole('button', { name: 'Unassign' })).toBeVisible();
  await expect.poll(() => crewOf(elm)).toBe('Zora Quill');

  await visit(`${CUSTOMER}/board?${DAYS}`);
  await expect(
    cell(page, 'Zora Quill', 'Thu, Jun 5').locator('[data-plan-id]').filter({ hasText: 'Elm Court' }),
  ).toBeVisible();
  const free = cell(page, 'Zora Quill', 'Tue, Jun 10');
  await free.hover();
  await free.getByRole('button', { name: 'New plan: Zora Quill, Tue, Jun 10' }).click();
  await page.getByRole('combobox', { name: 'Job site' }).click();
  await page.getByRole('option').first().click();
  await page.getByRole('button', { name: 'Create Plan' }).click();
  await expect(free.locator('[data-plan-id]')).toBeVisible();

  // A plan without a project has no project to move along.
  await free.getByRole('button', { name: /^Actions for/ }).click();
  await page.getByRole('menuitem', { name: 'Move…' }).click();
  await expect(page.getByRole('dialog', { name: /^Move / }).getByRole('grid')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Move the Whole Project…' })).toHaveCount(0);
});
