import type { Rows } from '@demo/database/row';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { leavesOf, materialQuantitiesTree } from './material-tree';

/** The demo data has no plans near this day. */
const DAY = '2044-03-09';
const TON = 2;

function addPlans(db: Rows) {
  const named = (name: string) => db.where('material-types', { name })[0];

  function addPlan(jobSite: unknown, site: number, material: string, quantity: number, start?: string) {
    const plan = db.add('job-production-plans', {
      customer: 1,
      broker: 1,
      'time-zone-id': db.calendar.zone,
      status: 'approved',
      'job-site': jobSite,
      'start-on': DAY,
      'start-time': start,
    });
    const line = { 'job-production-plan': plan, 'material-site': site, 'material-type': named(material) };

    db.add('job-production-plan-material-sites', { 'job-production-plan': plan, 'material-site': site });
    db.add('job-production-plan-material-types', { ...line, quantity, 'unit-of-measure': TON });
    return line;
  }

  const elmCourt = db.add('job-sites', { name: 'Elm Court', customer: 1 });
  const paving = addPlan(elmCourt, 1, 'N50 Binder 19 mm', 900, '07:00');
  db.add('job-production-plan-segments', { ...paving, 'start-site-kind': 'material_site', quantity: 400 });

  // This plan hauls from another supplier's quarry to this supplier's plant. It has no start time yet.
  addPlan(
    db.add('job-sites', { name: 'Plant yard', customer: 1, 'material-site': 2 }),
    3,
    'CA-7 Clean Stone',
    250,
  );
}

const start = (prepare = addPlans) =>
  startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-demand-forecast?start-on=${DAY}&end-on=${DAY}`,
    prepare: ({ db }) => prepare(db),
  });

async function rowsOf(name: string) {
  const rows = within(await screen.findByRole('table', { name })).getAllByRole('row');
  return rows.slice(1).map((row) => row.textContent);
}

test('segments count in place of their material, deliveries to a plant are inbound, and mixes break down', async () => {
  const { user } = await start();

  expect(await rowsOf('North Aurora Asphalt Plant: Outbound')).toEqual([
    'Asphalt Mixture400',
    'Binder400',
    'N50 Binder 19 mm400',
  ]);
  expect(await rowsOf('Elgin Asphalt Plant: Inbound')).toEqual(['Aggregate250', 'CA-7 Clean Stone250']);
  // What has no start time yet belongs to neither the day nor the night.
  expect(screen.getAllByText(/^(Day|Night|Whole day)$/).map((each) => each.textContent)).toEqual([
    'Whole day',
    'Day',
  ]);

  await pickOption(user, 'Raw materials for', 'All days');
  expect(await rowsOf('Raw materials')).toContain('CA-7 Clean Stone212');
  screen.getByText('No mix design: CA-7 Clean Stone.');
});

test('whoever returns to the forecast reads the tons of plans that were changed meanwhile, also of their raw materials', async () => {
  const { app, user, demo } = await start();
  await pickOption(user, 'Raw materials for', 'All days');
  await user.click(
    (await screen.findAllByRole('button', { name: 'Show mix designs' })).at(-1) as HTMLElement,
  );
  const lists = ['Raw materials', 'Day mix designs'];
  for (const list of lists) await waitFor(async () => expect(await rowsOf(list)).toContain('Millings100'));

  demo.db.where('job-production-plan-segments', { quantity: 400 })[0]?.set({ quantity: 800 });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  for (const list of lists) await waitFor(async () => expect(await rowsOf(list)).toContain('Millings200'));
});

test('a mix breaks down, even if a finer type of it is planned, too', async () => {
  const { user } = await start((db) => {
    addPlans(db);
    const [mix] = db.where('material-types', { name: 'N50 Binder 19 mm' });
    const finer = db.add('material-types', { name: 'Polymer', 'parent-material-type': mix });
    const [line] = db.where('job-production-plan-segments', { 'material-type': mix, quantity: 400 });
    db.add('job-production-plan-segments', {
      'job-production-plan': line?.one('job-production-plan'),
      'material-site': 1,
      'start-site-kind': 'material_site',
      'material-type': finer,
      quantity: 10,
    });
  });

  await pickOption(user, 'Raw materials for', 'All days');
  expect(await rowsOf('Raw materials')).toContain('CA-7 Clean Stone212');
});

test('the tons of the last day or filters never pass for those of the next', async () => {
  const { user, demo, router, visit } = await start();
  await pickOption(user, 'Raw materials for', 'All days');
  await rowsOf('Raw materials');

  const respond = demo.faults.hold({ method: 'POST', path: '/v1/material-mix-design-matches' });
  await pickOption(user, 'Raw materials for', /Mar 9/);
  expect(screen.queryByRole('table', { name: 'Raw materials' })).toBeNull();
  respond();
  await rowsOf('Raw materials');

  const release = demo.faults.hold({ path: '/v1/job-production-plans' });
  await visit(`${router.current?.address}&status=editing`);
  expect(screen.queryByRole('table')).toBeNull();
  expect(screen.queryByText('No material is planned')).toBeNull();
  release();

  await screen.findByText('No material is planned');
});

test('the forecast can be limited to some customers, and leave others out', async () => {
  const { demo, router, visit } = await start();
  const address = router.current?.address ?? '';
  const [plan] = demo.db.where('job-production-plans', { 'start-on': DAY });
  plan?.set({ customer: 2 });

  await visit(`${address}&customers=1,2&excluded-customers=1`);
  await screen.findByRole('table', { name: 'North Aurora Asphalt Plant: Outbound' });
  expect(screen.queryByRole('table', { name: 'Elgin Asphalt Plant: Inbound' })).toBeNull();

  await visit(`${address}&customers=1`);
  await screen.findByRole('table', { name: 'Elgin Asphalt Plant: Inbound' });
  expect(screen.queryByRole('table', { name: 'North Aurora Asphalt Plant: Outbound' })).toBeNull();
});

test('a failed lookup is not taken for a missing design, and the next opening asks again', async () => {
  const { user, demo } = await start();
  demo.faults.add({ method: 'POST', path: '/v1/material-mix-design-matches', status: 422, times: 1 });

  const toggles = await screen.findAllByRole('button', { name: 'Show mix designs' });
  const toggle = toggles.at(-1) as HTMLElement;
  await user.click(toggle);
  await screen.findByText(/lookup failed for N50 Binder 19 mm/);
  expect(screen.queryByText(/No mix design/)).toBeNull();

  press('Hide mix designs');
  await user.click(toggle);
  await waitFor(async () => expect(await rowsOf('Day mix designs')).toContain('Millings100'));
});

test('every name without a descendant is a leaf, also a root', () => {
  const tree = materialQuantitiesTree(
    ['A', 'A:B', 'A:BC', 'C'].map((fullyQualifiedName) => ({ materialType: { fullyQualifiedName } })),
  );

  expect(leavesOf(tree).map((node) => node.fullyQualifiedName)).toEqual(['A:B', 'A:BC', 'C']);
});
