import { spawn } from '@core/tasks/spawn';
import { waitUntil } from '@core/tasks/waits';
import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { moveFindings } from '@features/incident-pages/incident/page/move-findings';
import { loadUserMemberships } from '@features/people/memberships/user-memberships';
import { changeJobSite, changeStartSite } from '@features/plan-editing/locations/change-job-site';
import { leaveProject } from '@features/plan-editing/revenue-items/leave-project';
import { BillableUnits } from '@features/plan-editing/units/billable-units';
import { loadCodedWork } from '@features/plans/cost-code-swap/coded-work';
import { PlanRescheduling } from '@features/plans/schedule-change/plan-rescheduling';
import { PendingUnmanagedPlan } from '@features/tickets/unmanaged-jobs/pending-unmanaged-plan';
import { findCustomerVendor } from '@records/customers/find-customer-vendor';
import { Confirm } from '@ui/overlays/confirm';
import { expect, test } from 'vitest';
import { startSession } from './start-session';

/**
 * Starts an application whose demo server ignores every filter but `id`, and sends the ids of links only if they are included. Real
 * servers may do both.
 */
async function startLenient() {
  const started = await startSession();
  const { demo } = started;
  demo.ignoredFilters = 'all';
  demo.namesOnlyIncluded = true;

  const row = addPlan(demo.db.get('job-sites', 1), {});
  demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': row.one('job-site') });
  const plan = await started.store.find('job-production-plan', row.id, { include: 'start-site' });

  return { ...started, plan };
}

test('only a plan’s own shifts follow it to another site or hour', async () => {
  const { demo, plan } = await startLenient();
  const startsAt = (siteId: string) =>
    demo.db
      .all('job-schedule-shifts')
      .filter((shift) => shift.one('start-site')?.reference === `JobSite|${siteId}`);
  const before = startsAt('2');

  await spawn(plan, () => changeJobSite(plan, '2'));
  const moved = startsAt('2').filter((shift) => !before.includes(shift));
  expect(moved.map((shift) => shift.one('job')?.one('job-production-plan')?.id)).toEqual([plan.id]);

  const move = await spawn(plan, () => new PlanRescheduling(plan).loadShiftMove());
  expect(move.preview(60)).toHaveLength(1);
});

test('the trucks that begin where their plan does follow it to another start site', async () => {
  const { demo, plan } = await startLenient();
  const row = demo.db.get('job-production-plans', plan.id);
  const [truck] = row.many('job-schedule-shifts');
  const plant = demo.db.get('material-sites', 1);
  truck?.set({ 'start-site': plant });
  row.set({ '_start-site': plant.reference });
  await plan.reload({ include: 'start-site' });

  const jobSite = await plan.load('jobSite');
  await spawn(plan, () => changeStartSite(plan, jobSite));
  expect(truck?.one('start-site')).toBe(row.one('job-site'));
});

test('a plan that leaves a project takes only its own revenue items off', async () => {
  const { app, demo, plan } = await startLenient();
  const type = 'job-production-plan-project-phase-revenue-items';
  const [item] = demo.db.all('project-phase-revenue-items');
  const [own, other] = [plan.id, '1'].map((id) =>
    demo.db.add(type, { 'job-production-plan': id, 'project-phase-revenue-item': item }),
  );

  const leaving = spawn(plan, () => leaveProject(plan));
  (await waitUntil(() => app.use(Confirm).current)).answer(true);
  await leaving;
  expect([own, other].map((each) => !!demo.db.find(type, each?.id ?? ''))).toEqual([false, true]);
});

test('a swap of cost codes finds only the plan’s own work', async () => {
  const { demo, plan } = await startLenient();
  demo.db.add('material-transactions', { 'job-production-plan': plan.id });

  const work = await spawn(plan, () => loadCodedWork(plan));
  expect(new Set(work.map(({ group }) => group))).toEqual(new Set(['Segments', 'Materials', 'Tickets']));
  expect(work.filter(({ group }) => group === 'Tickets')).toHaveLength(1);
});

test('an incident whose type is corrected takes only its own action items along', async () => {
  const { store, demo } = await startLenient();
  const [wrong, corrected, other] = [1, 2, 3].map(() =>
    demo.db.add('safety-incidents', { subject: 'Broker|1' }),
  );
  const items = [wrong, other].map((source) =>
    demo.db.add('action-items', { title: 'Repair', source, 'responsible-organization': 'Broker|1' }),
  );
  const load = (row: Row | undefined) =>
    store.find('safety-incident', row?.id ?? '', { include: 'root-causes' });
  const [from, to] = [await load(wrong), await load(corrected)];

  await spawn(store, () => moveFindings(from, to));
  expect(items.map((item) => item.one('source')?.id)).toEqual([corrected?.id, other?.id]);
});

test('who leaves every organization takes nobody along', async () => {
  const { app } = await startLenient();
  const memberships = await loadUserMemberships(app, '4');

  expect(new Set(memberships.map(({ userId }) => userId))).toEqual(new Set(['4']));
});

test('an accounting id goes to the right entry of a customer’s books', async () => {
  const { store, demo } = await startLenient();
  demo.db.add('customer-vendors', { organization: 'Customer|1', partner: 'Trucker|2' });
  const customer = await store.find('customer', '1');
  const trucker = await store.find('trucker', '1');

  const vendor = await spawn(store, () => findCustomerVendor(customer, trucker));
  expect(vendor?.getValue('partner')).toBe(trucker);
});

test('an unmanaged job gets a site and a customer of its own', async () => {
  const { store, demo } = await startLenient();
  const row = demo.db.add('material-transactions', { 'material-site': 1 });
  const ticket = await store.find('material-transaction', row.id, { include: 'material-site' });
  const group = { rawJobNumber: '4711', tickets: [ticket], materials: [] };
  const pending = new PendingUnmanagedPlan(store, '1', group);

  await spawn(store, () => pending.initializePlanRequirements());

  expect(pending.customer?.companyName).toBe('Default Unmanaged Job Customer');
  expect(pending.jobSite).toMatchObject({ externalJobNumber: '4711', customer: pending.customer });
});

test('a unit that is taken off one plan breaks its cohort there only', async () => {
  const { app, store, demo, plan } = await startLenient();
  const cohortType = 'job-production-plan-service-type-unit-of-measure-cohorts';
  const cohort = demo.db.add('service-type-unit-of-measure-cohorts', {
    'service-type-unit-of-measure-ids': ['1'],
  });
  const links = [plan.id, '1'].map((id) =>
    demo.db.add(cohortType, { 'job-production-plan': id, 'service-type-unit-of-measure-cohort': cohort }),
  );
  const unit = demo.db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': plan.id,
    'service-type-unit-of-measure': 1,
  });
  const link = await store.find('job-production-plan-service-type-unit-of-measure', unit.id, {
    include: 'service-type-unit-of-measure',
  });

  const removing = new BillableUnits(app, { plan }).removeUnitTask.perform(link);
  (await waitUntil(() => app.use(Confirm).current)).answer(true);
  await removing;
  expect(links.map(({ id }) => !!demo.db.find(cohortType, id))).toEqual([false, true]);
});
