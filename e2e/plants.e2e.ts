import type { Row, Rows } from '@demo/database/row';
import { addTicket } from '@demo/domains/tickets/add-ticket';
import { hurry } from './harness/hurry';
import { expect, test } from './harness/test';

/** Far from the seeded plans. */
const DAY = '2044-03-09';
const PLANT = '/browse/branches/1/material-suppliers/1/material-sites/1';
const TONS = 640;

function addPlan(db: Rows, material: Row | undefined): void {
  const plan = db.add('job-production-plans', {
    'job-name': 'Elm Court',
    customer: 1,
    broker: 1,
    status: 'approved',
    'time-zone-id': db.calendar.zone,
    'job-site': db.add('job-sites', { name: 'Elm Court', customer: 1 }),
    'start-on': DAY,
    'start-time': '07:00',
    'tons-per-cycle': 21,
    'driving-minutes-per-cycle': 40,
    'material-site-minutes-per-cycle': 10,
  });
  const line = { 'job-production-plan': plan, 'material-site': 1, 'material-type': material, quantity: TONS };

  db.add('job-production-plan-material-sites', { 'job-production-plan': plan, 'material-site': 1 });
  db.add('job-production-plan-material-types', {
    ...line,
    'unit-of-measure': db.where('unit-of-measures', { name: 'Ton' })[0],
  });
  db.add('job-production-plan-segments', { ...line, 'quantity-per-hour': 90 });
  plan.set({
    'actual-supply-demand-balance': db.add('job-production-plan-supply-demand-balances', {
      'job-production-plan': plan,
    }),
  });
}

test('a plant’s staff find the same planned tons on each of its pages, and see new loads come in', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const materialType = db.where('material-types', { name: 'N50 Binder 19 mm' })[0];
  addPlan(db, materialType);

  await page.addInitScript(hurry, { 60_000: 2000 });
  await visit(`${PLANT}/monitor?selected-date=${DAY}`, { as: 'supplier' });
  await expect(page.getByText(`of ${TONS} tons planned`)).toBeVisible();

  if (!materialType) throw new Error('No binder');
  const load = { at: db.calendar.at(DAY, '08:00'), tons: 20, ticketNumber: 1, status: 'accepted' };
  addTicket(db, { ...load, materialSite: db.get('material-sites', 1), materialType }, {});
  await expect(page.getByText('Other Jobs')).toBeVisible();

  await visit(`${PLANT}/plans?selected-date=${DAY}`);
  await expect(page.getByRole('table', { name: 'Materials', exact: true })).toContainText(`-${TONS}`);

  await visit(`${PLANT}/schedule?startOn=${DAY}&endOn=${DAY}`);
  await expect(page.getByRole('list', { name: 'Materials' })).toContainText(`${TONS} tons`);

  await visit(
    `/browse/branches/1/material-suppliers/1/material-demand-forecast?start-on=${DAY}&end-on=${DAY}`,
  );
  await expect(page.getByRole('table', { name: /Outbound$/ }).first()).toContainText(String(TONS));

  await visit(`${PLANT}/mix-lot-monitoring`, { as: 'admin' });
  await page.getByRole('button', { name: 'Previous day' }).click();
  await expect(page.getByRole('table', { name: 'Runs' }).getByRole('row')).toHaveCount(5);
  await expect(page.getByRole('columnheader', { name: /Unsold tons/ })).toBeVisible();
});
