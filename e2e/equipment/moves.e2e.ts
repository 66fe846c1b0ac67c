import { readFile } from 'node:fs/promises';
import type { Row, Rows } from '@demo/database/row';
import { addMove, addTrip, movesOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import type { Page } from '@playwright/test';
import { expect, test } from '../harness/test';

const BOARD = '/browse/branches/1/equipment-movement-requirements';
/** The server tenders a shift a few seconds after it has been queued. */
const DISPATCH_MS = 60_000;

/** Machines of a kind that travels by lowboy, which a plan in three days needs. */
function addNeeds(db: Rows, jobName: string, machines: readonly Row[]): Row[] {
  const plan = addPlan(db.get('job-sites', 2), {
    'job-name': jobName,
    'start-on': db.calendar.day(3),
    status: 'approved',
  });

  return machines.map((resource) =>
    db.add('equipment-requirements', {
      'job-production-plan': plan,
      'resource-classification': resource.one('equipment-classification'),
      resource,
    }),
  );
}

const addMachines = (db: Rows, names: readonly string[]) =>
  names.map((nickname) =>
    db.add('equipments', {
      nickname,
      organization: 'Customer|1',
      'equipment-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
    }),
  );

const boardOf = (machines: readonly Row[]) => `${BOARD}?equipment=${machines.map(({ id }) => id).join(',')}`;
const tripCard = (page: Page, text: string | RegExp) => page.locator('[data-trip-id]', { hasText: text });
const moveCard = (page: Page, name: string) =>
  page.locator('[data-draggable]', {
    has: page.getByRole('button', { name: `Pick up ${name}`, exact: true }),
  });

/** Two pieces of work that run at once show a notice each. */
const workDone = (page: Page) => expect(page.getByText('Working…')).toHaveCount(0);

async function choose(page: Page, name: string, option: string | RegExp): Promise<void> {
  await page.getByRole('dialog').getByRole('combobox', { name }).click();
  await page.getByRole('option', { name: option }).first().click();
}

async function dispatch(page: Page, driver: string, trailer: string): Promise<void> {
  await choose(page, 'Trucker', 'Fox Valley Fleet');
  await choose(page, 'Driver', driver);
  await choose(page, 'Trailer', trailer);
}

test('a dispatcher moves two machines on one trip, dispatches it after a refusal, and gives it to another driver', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const machines = addMachines(db, ['Elm <b>Paver</b>', 'Elm Roller']);
  addNeeds(db, 'Elm Court', machines);
  const site = db.get('job-sites', 2).text('name');
  await visit(boardOf(machines), { as: 'operations' });

  await page.getByRole('button', { name: /^Plan moves for Elm Court/ }).click();
  await choose(page, 'Pick up at', 'Main Yard');
  await choose(page, 'Drop at', site);
  await expect(page.getByRole('combobox', { name: 'Drop at' })).toContainText(site);
  await page.getByRole('button', { name: 'Create Moves' }).click();

  await moveCard(page, 'Elm <b>Paver</b>').dragTo(
    page.locator(`[data-date="${db.calendar.day(3)}"]`).getByLabel(/^Trips of/),
  );
  await expect(tripCard(page, 'to')).toBeVisible();
  await moveCard(page, 'Elm Roller').dragTo(tripCard(page, 'to'));
  await expect(moveCard(page, 'Elm Roller')).toBeHidden();
  await workDone(page);

  demo.faults.add({
    method: 'POST',
    path: '/v1/lineups',
    status: 422,
    detail: 'Lineups are closed',
    times: 1,
  });
  const menu = tripCard(page, 'to').getByRole('button', { name: /^Actions for/ });
  for (const outcome of ['Lineups are closed', 'Assigned driver']) {
    await menu.click();
    await page.getByRole('menuitem', { name: 'Dispatch…' }).click();
    await dispatch(page, 'Curtis Dombrowski', '2019');
    await page.getByRole('button', { name: 'Dispatch', exact: true }).click();

    await expect(page.getByText('Working…').first()).toBeVisible();
    await expect(page.getByText(outcome)).toBeVisible({ timeout: DISPATCH_MS });
    await workDone(page);
  }
  await expect(tripCard(page, 'Curtis Dombrowski')).toContainText('Assigned');

  await tripCard(page, 'Curtis Dombrowski').dragTo(
    page.getByRole('region', { name: 'Drivers' }).getByRole('listitem').filter({ hasText: 'Bea Pruitt' }),
  );
  await expect(tripCard(page, 'Bea Pruitt')).toBeVisible();
  await workDone(page);

  await menu.click();
  await page.getByRole('menuitem', { name: 'Make Reverse Trip…' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Create' }).click();
  await expect(tripCard(page, 'to Main Yard')).toBeVisible();

  await page.reload();
  await expect(tripCard(page, 'Bea Pruitt')).toContainText('Assigned');
  await expect(tripCard(page, 'to Main Yard')).toContainText('Not dispatched');

  const [bea] = db.where('users', { name: 'Bea Pruitt' });
  await visit('/browse/users/me/shifts', { as: bea?.text('email-address') as `${string}@${string}` });
  await expect(page.getByText('Move Elm <b>Paver</b>, Elm Roller').first()).toBeVisible();
});

test('a planner drafts two trips, confirms one, cancels the other, and follows what moves cost', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const machines = addMachines(db, ['Oak Paver', 'Ash Paver']);
  const [oak] = addNeeds(db, 'Oak Lane', machines.slice(0, 1));
  const [ash] = addNeeds(db, 'Ash Street', machines.slice(1));
  const [other] = addNeeds(db, 'Birch Way', machines.slice(1));
  for (const need of [oak, ash]) if (need) addTrip([addMove(need, db.calendar.at(3, '03:00'))]);

  await visit(boardOf(machines), { as: 'planner' });
  for (const name of ['Oak Lane', 'Ash Street'])
    await tripCard(page, name).getByRole('checkbox').check({ force: true });
  await page
    .getByRole('region', { name: 'Selected trips' })
    .getByRole('button', { name: 'Dispatch…' })
    .click();
  await dispatch(page, 'Bea Pruitt', '2020');
  await page.getByRole('checkbox', { name: 'As a draft' }).check({ force: true });
  await page.getByRole('button', { name: 'Dispatch', exact: true }).click();
  await expect(page.locator('[data-trip-id]', { hasText: 'Draft' })).toHaveCount(2, { timeout: DISPATCH_MS });
  await workDone(page);

  const act = async (trip: string, item: string) => {
    await tripCard(page, trip)
      .getByRole('button', { name: /^Actions for/ })
      .click();
    await page.getByRole('menuitem', { name: item }).click();
  };
  await act('Oak Lane', 'Confirm Draft');
  await expect(tripCard(page, 'Oak Lane')).toContainText('Assigned');

  await act('Ash Street', 'Cancel Trip');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel Trip' }).click();
  await expect(tripCard(page, 'Ash Street')).toBeHidden();
  expect([ash, other].map((need) => need?.one('resource')?.id)).toEqual([undefined, machines[1]?.id]);

  await act('Oak Lane', 'Open Plan');
  await page.getByRole('button', { name: 'Movement Cost' }).click();
  const shares = page.getByRole('list', { name: 'Customers' });
  for (const customer of ['Brightwater Excavating', 'Halvorsen Road Builders']) {
    await page.getByRole('combobox', { name: 'Add a customer' }).click();
    await page.getByRole('option', { name: customer }).click();
  }
  for (const [index, percent] of ['50', '30', '20'].entries())
    await shares.getByRole('textbox').nth(index).fill(percent);
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await expect(page.getByText('The split was saved.')).toBeVisible();

  await visit(`${BOARD}/timeline`);
  await expect(page.getByText('$792.96')).toBeVisible();

  for (const move of db.all('equipment-movement-trips').flatMap(movesOf))
    move.one('equipment')?.set({ nickname: '=1+1' });
  await visit(`${BOARD}/export`);
  for (const [index, format] of ['Excel', 'CSV'].entries()) {
    const downloading = page.waitForEvent('download');
    await page.getByRole('button', { name: 'Export', exact: true }).nth(index).click();
    await page.getByRole('menuitem', { name: format }).click();

    const download = await downloading;
    expect(download.suggestedFilename()).toContain('Equipment');
    if (format === 'CSV') expect(await readFile(await download.path(), 'utf8')).toContain("'=1+1");
  }
});
