import type { Rows, Values } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { KINDS_OF_WORK } from '@demo/domains/plans/kinds-of-work';
import type { Page } from '@playwright/test';
import { dragByTouch } from '../harness/drag-by-touch';
import { expect, test } from '../harness/test';

// The server may send less than was asked for.
test.use({ pageCap: 10 });

const PLANS = '/browse/branches/1/customers/1/job-production-plans';
const [WEDNESDAY, THURSDAY, FRIDAY, MONDAY] = ['2031-06-04', '2031-06-05', '2031-06-06', '2031-06-09'];
const BOARD = `${PLANS}/schedule?start-on=${WEDNESDAY}&end-on=2031-06-10`;
const CHANGES = '/v1/job-production-plan-schedule-changes';

const addNamedPlan = (db: Rows, name: string, values: Values = {}) =>
  addPlan(db.get('job-sites', 1), {
    'job-name': name,
    'start-on': THURSDAY,
    'start-time': '06:00',
    ...values,
  });

const day = (page: Page, date: string) => page.locator(`[data-date="${date}"]`);
const card = (page: Page, date: string, name: string) =>
  day(page, date).getByRole('listitem').filter({ hasText: name });

test('a plan is dragged to another day; an approved one asks first, and a refused one goes back', async ({
  page,
  visit,
  demo,
}) => {
  const [elm, oak] = [
    addNamedPlan(demo.db, 'Elm Court'),
    addNamedPlan(demo.db, 'Oak Lane', { status: 'approved' }),
  ];
  await visit(BOARD, { as: 'planner' });

  await card(page, THURSDAY, 'Elm Court').dragTo(day(page, FRIDAY));
  await expect(card(page, FRIDAY, 'Elm Court')).toHaveAttribute('aria-busy', 'false');
  expect(elm.text('start-on')).toBe(FRIDAY);

  await card(page, THURSDAY, 'Oak Lane').dragTo(day(page, MONDAY));
  await expect(page.getByRole('alertdialog')).toContainText('Monday, Jun 9');
  expect(oak.text('start-on')).toBe(THURSDAY);
  await page.getByRole('button', { name: 'Move Plan' }).click();
  await expect.poll(() => oak.text('start-on')).toBe(MONDAY);

  demo.faults.add({ method: 'POST', path: CHANGES, status: 422, detail: 'The plant is closed' });
  await card(page, FRIDAY, 'Elm Court').dragTo(day(page, WEDNESDAY));
  await expect(page.getByText('The plant is closed')).toBeVisible();
  await expect(card(page, FRIDAY, 'Elm Court')).toBeVisible();

  await card(page, FRIDAY, 'Elm Court').dragTo(day(page, THURSDAY), {
    targetPosition: { x: ((await day(page, THURSDAY).boundingBox())?.width ?? 0) - 48, y: 18 },
    steps: 20,
  });
  await expect(page.getByText('Duplicated 1 plan')).toBeVisible();
});

test('a plan is moved and copied by keyboard, and keeps the focus', async ({ page, visit, demo }) => {
  const elm = addNamedPlan(demo.db, 'Elm Court');
  await visit(BOARD, { as: 'planner' });

  await page.getByRole('button', { name: 'Pick up Elm Court' }).focus();
  for (const key of ['Enter', 'ArrowRight']) await page.keyboard.press(key);
  await expect(page.getByText('Enter: Move to Friday, Jun 6.')).toBeVisible();
  await page.keyboard.press('Enter');

  await expect(card(page, FRIDAY, 'Elm Court')).toHaveAttribute('aria-busy', 'false');
  expect(elm.text('start-on')).toBe(FRIDAY);

  for (const key of ['Enter', 'ArrowLeft', 'ArrowLeft', 'c']) await page.keyboard.press(key);
  await expect(card(page, WEDNESDAY, 'Elm Court')).toBeVisible();
  await expect(card(page, FRIDAY, 'Elm Court')).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ hasTouch: true, viewport: { width: 390, height: 844 } });

  test('a plan is moved by holding a finger on it, and the page stays still', async ({
    page,
    visit,
    demo,
  }) => {
    const elm = addNamedPlan(demo.db, 'Elm Court');
    for (const name of ['Ash', 'Birch', 'Cedar', 'Fir']) addNamedPlan(demo.db, name, { 'start-on': MONDAY });
    await visit(BOARD, { as: 'planner' });

    await dragByTouch(
      card(page, THURSDAY, 'Elm Court').getByRole('link'),
      day(page, WEDNESDAY).getByRole('link'),
    );

    await expect(card(page, WEDNESDAY, 'Elm Court')).toHaveAttribute('aria-busy', 'false');
    expect([elm.text('start-on'), await page.evaluate(() => window.scrollY)]).toEqual([WEDNESDAY, 0]);
  });
});

test('a long day draws the cards near the view, and loses none to the keys, a drag or the printer', async ({
  page,
  visit,
  demo,
}) => {
  for (let number = 10; number < 50; number++) addNamedPlan(demo.db, `Lot ${number}`);
  await visit(`${PLANS}/schedule?start-on=${WEDNESDAY}&end-on=2031-06-17`, { as: 'planner' });
  const link = (name: string) => page.getByRole('link', { name });

  await expect(link('Lot 10')).toBeVisible();
  await expect(link('Lot 49')).toBeHidden();
  // Until the last page has come, the keys would lead to another lot.
  await expect(day(page, THURSDAY)).toContainText('31,200 tons');

  await day(page, FRIDAY).getByRole('link').focus();
  await page.keyboard.press('Shift+Tab');
  await expect(page.getByRole('button', { name: 'Actions for Lot 49' })).toBeFocused();
  await expect(link('Lot 10')).toBeHidden();

  await page.evaluate(() => window.dispatchEvent(new Event('beforeprint')));
  await expect(page.locator('[data-plan-id]')).toHaveCount(40);
  await page.evaluate(() => window.dispatchEvent(new Event('afterprint')));

  // Held at the window's edge, the card scrolls the page to the next week.
  await page.evaluate(() => window.scrollTo(0, 0));
  await link('Lot 10').hover();
  await page.mouse.down();
  await page.mouse.move((await link('Lot 10').boundingBox())?.x ?? 0, 850);
  await expect(page.getByText('Move to Thursday, Jun 12')).toBeVisible();
  await page.mouse.up();
  await expect(card(page, '2031-06-12', 'Lot 10')).toHaveAttribute('aria-busy', 'false');
});

test('a new lineup takes a plan, and is copied by dragging and to a run of days', async ({
  page,
  visit,
  demo,
}) => {
  addNamedPlan(demo.db, 'Elm Court');
  await visit(BOARD, { as: 'planner' });
  const lineup = (date: string) => day(page, date).getByRole('group', { name: 'Lineup Paving' });

  await page.getByRole('button', { name: 'New lineup on Thursday, Jun 5' }).click();
  await page.getByRole('textbox', { name: 'Name' }).fill('Paving');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog')).toBeHidden();

  await card(page, THURSDAY, 'Elm Court').dragTo(lineup(THURSDAY));
  await expect(lineup(THURSDAY)).toContainText('Elm Court');

  await lineup(THURSDAY).getByRole('button', { name: 'Plans of lineup Paving' }).click();
  await expect(card(page, THURSDAY, 'Elm Court')).toBeHidden();
  await page.getByRole('button', { name: 'Select', exact: true }).click();
  await expect(card(page, THURSDAY, 'Elm Court')).toBeVisible();
  await page.getByRole('button', { name: 'Done' }).click();
  await expect(lineup(THURSDAY)).toContainText('1 plan');

  await lineup(THURSDAY).getByText('Paving').first().dragTo(day(page, FRIDAY));
  await expect(page.getByText('Done', { exact: true })).toBeVisible();
  await expect(lineup(FRIDAY)).toContainText('Elm Court');

  await lineup(FRIDAY).getByRole('button', { name: 'Copy lineup Paving' }).click();
  const days = page.getByRole('dialog').getByRole('grid');
  await days.getByText('10', { exact: true }).click();
  await days.getByText('16', { exact: true }).click({ modifiers: ['Shift'] });
  await page.getByRole('button', { name: 'Copy to 5 Days' }).click();
  await expect(page.getByText('Duplicated to 5 days')).toBeVisible();
});

test('a board that opens on one material still offers the others', async ({ page, visit, demo }) => {
  addNamedPlan(demo.db, 'Elm Court');
  addPlan(demo.db.get('job-sites', 1), { 'job-name': 'Oak Lane', 'start-on': FRIDAY }, KINDS_OF_WORK.stone);
  await visit(`${BOARD}&material-types=Aggregate`, { as: 'planner' });
  await expect(page.locator('[data-plan-id]')).toHaveText([/Oak Lane/]);

  await page.getByRole('combobox', { name: 'Materials' }).click();
  await page.getByRole('option', { name: 'Asphalt Mixture' }).click();

  await expect(page.locator('[data-plan-id]')).toHaveText([/Elm Court/, /Oak Lane/]);
});

test('a template is dragged onto a day', async ({ page, visit, demo }) => {
  addNamedPlan(demo.db, 'Elm Court', {
    'is-template': true,
    'template-name': 'Usual Overlay',
    'start-on': null,
  });
  await visit(BOARD, { as: 'planner' });

  await page.getByRole('button', { name: 'Templates' }).click();
  await page.locator('[data-draggable]', { hasText: 'Usual Overlay' }).dragTo(day(page, FRIDAY));

  await expect(card(page, FRIDAY, 'Elm Court')).toBeVisible();
});

test('all plans are moved over a weekend, with progress', async ({ page, visit, demo }) => {
  addNamedPlan(demo.db, 'Elm Court');
  addNamedPlan(demo.db, 'Oak Lane', { 'start-on': FRIDAY });
  await visit(BOARD, { as: 'planner' });

  await page.getByRole('button', { name: 'Move All' }).click();
  await page.getByRole('combobox', { name: 'Plans of' }).click();
  await page.getByRole('switch', { name: 'Date range' }).click();
  for (const name of [/Thursday, June 5/, /Friday, June 6/]) await page.getByRole('button', { name }).click();
  await expect(card(page, FRIDAY, 'Oak Lane')).toContainText('To Mon, Jun 9');

  const release = demo.faults.hold({ path: CHANGES });
  await page.getByRole('button', { name: 'Move 2 Plans' }).click();
  await page.getByRole('button', { name: 'Confirm: Move 2 Plans' }).click();
  await expect(page.getByRole('progressbar', { name: 'Moving plans' })).toContainText('1 of 2');
  release();

  await expect(page.getByText('Move successful')).toBeVisible();
  await expect(card(page, FRIDAY, 'Elm Court')).toBeVisible();
  await expect(card(page, MONDAY, 'Oak Lane')).toBeVisible();
});

test("previewing a schedule change writes nothing, and applying it moves the plan's shifts", async ({
  page,
  visit,
  demo,
}) => {
  const elm = addNamedPlan(demo.db, 'Elm Court');
  const shift = demo.db.add('job-schedule-shifts', {
    job: elm.one('zombie-job'),
    'start-at': elm.get('start-at'),
  });
  const times = () => [elm.text('start-at'), shift.text('start-at')];
  const [before, after] = ['06:00', '08:30'].map((time) => demo.db.calendar.at(THURSDAY, time));
  await visit(BOARD, { as: 'planner' });

  await page.getByRole('button', { name: 'Actions for Elm Court' }).click();
  await page.getByRole('menuitem', { name: 'Change schedule' }).click();
  await page.getByRole('textbox', { name: 'Material site start: time' }).fill('08:30');
  await page.keyboard.press('Tab');

  await page.getByRole('button', { name: 'Preview' }).click();
  await expect(page.getByRole('list', { name: 'Changes' })).toContainText(
    /1 trucker shift06:00 AM.*08:30 AM 2031\/06\/05/,
  );
  expect(times()).toEqual([before, before]);

  await page.getByRole('dialog').getByRole('button', { name: 'Change Schedule' }).click();
  await expect(
    page.getByText('The schedule was changed (including all related trucker shifts'),
  ).toBeVisible();
  expect(times()).toEqual([after, after]);
  await expect(card(page, THURSDAY, 'Elm Court')).toContainText('8:30 AM');
});
