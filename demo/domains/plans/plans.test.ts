/*
 * Checks the rules for plans from both ends: `store` saves and queries records as the client does,
 * while `demo.db` gives direct access to the rows behind them. Tests often prepare rows in the
 * database, act through the store and then compare the two. Each test starts its own services
 * before it changes anything.
 */
import { statuses } from '@records/plans/status/plan-statuses';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { addTender } from '../tenders/add-tender';
import { addPlan } from './add-plan';
import { jobSiteStartOf, startOf } from './plan-times';
import { segmentsOf } from './segments';

test('the company has plans in every status, and the first is being edited today', async () => {
  const { db } = (await startServices()).demo;
  const [plans, first] = [db.all('job-production-plans'), db.get('job-production-plans', 1)];

  expect(new Set(plans.map((plan) => plan.text('status')))).toEqual(new Set(statuses));
  expect([first.one('customer')?.id, first.text('status'), first.text('start-on')]).toEqual([
    '1',
    'editing',
    db.calendar.today,
  ]);
});

test("a saved plan gets its job and its times, in its job site's zone", async () => {
  const { store, demo } = await startServices();
  // The zone is set on the job site alone. The plan names none, so `zoneOf` has to take it from
  // there.
  demo.db.get('job-sites', 2).set({ 'address-time-zone-id': 'America/New_York' });

  const values = { customerId: '1', jobSiteId: '2', startOn: '2026-06-11', startTime: '21:00', goalHours: 6 };
  const plan = await store.create('job-production-plan', values).save({ include: 'zombie-job,broker' });

  // In June, New York is four hours behind UTC, so 21:00 on the 11th is 01:00 on the 12th. The six
  // goal hours bring the end to 07:00.
  expect([plan.startAt, plan.savedEndAt]).toEqual([
    new Date('2026-06-12T01:00:00Z'),
    new Date('2026-06-12T07:00:00Z'),
  ]);
  expect([plan.status, plan.brokerId, plan.zombieJob?.jobSiteId]).toEqual(['editing', '1', '2']);
});

test("the crew starts when the first segment's truck gets there, by that segment's own driving time", async () => {
  const { db } = (await startServices()).demo;
  const plan = addPlan(db.get('job-sites', 1), { 'start-time': '06:00' });
  // Lead time counts only for a plan that starts at a material site; from the job site it would be
  // 0.
  plan.set({ 'start-site': plan.one('job-production-plan-material-sites.material-site') });
  segmentsOf(plan)[0]?.set({ 'driving-minutes-per-cycle': 90, 'material-site-minutes-per-cycle': 10 });

  // Ten minutes to load and half of the 90 driving minutes, one way, make 55 minutes after the
  // start.
  expect(jobSiteStartOf(plan)).toBe(db.calendar.minutesAfter(10 + 45, startOf(plan) ?? ''));
});

test('segments are renumbered when one is added, moved or deleted', async () => {
  const { store, demo } = await startServices();
  const plan = addPlan(demo.db.get('job-sites', 1));
  // Shows a segment as its index and the first letter of its description, so `0B` is the first
  // one.
  const order = () =>
    segmentsOf(plan).map((row) => `${row.number('sequence-index')}${row.text('description')[0]}`);

  const lunch = store.create('job-production-plan-segment', {
    jobProductionPlanId: plan.id,
    description: 'Lunch',
    nonProductionMinutes: 20,
  });
  await lunch.save();
  // The new segment goes to the end, and its 20 minutes come from non-production time alone.
  expect([order(), lunch.plannedMinutes]).toEqual([['0B', '1M', '2S', '3L'], 20]);

  // Position 1 is the place that lunch should take, so the two segments from there on move back by
  // one.
  lunch.sequencePosition = 1;
  await lunch.save();
  expect(order()).toEqual(['0B', '1L', '2M', '3S']);

  await lunch.destroyRecord();
  expect(order()).toEqual(['0B', '1M', '2S']);
});

test('a list has abandoned plans only for those who name their status, also by id', async () => {
  const { store, demo } = await startServices();
  const { id } = addPlan(demo.db.get('job-sites', 1), { status: 'abandoned' });
  const found = async (filter: object) => (await store.query('job-production-plan', { filter })).length;

  // The id alone finds nothing. Naming the status brings the plan back, even in a list with
  // another status.
  expect([await found({ id }), await found({ id, status: 'approved,abandoned' })]).toEqual([0, 1]);
  // Fetching a single record is not a list, so the abandoned plan is found without naming its
  // status.
  expect((await store.find('job-production-plan', id)).status).toBe('abandoned');
});

test("a trucker's plans are those of its accepted shifts", async () => {
  const { store, demo } = await startServices();
  const plans = await store.query('job-production-plan', { filter: { trucker: '1' } });
  const truckersOf = (id: string) =>
    demo.db
      .get('job-production-plans', id)
      .many('job-schedule-shifts.accepted-trucker')
      .map((row) => row.id);

  // An empty list would pass the next check without proving anything.
  expect(plans).not.toHaveLength(0);
  expect(plans.filter(({ id }) => !truckersOf(id).includes('1'))).toEqual([]);
});

test("a new plan's shifts expect time cards, until the plan or the shift itself says otherwise", async () => {
  const { store, demo } = await startServices();
  const plan = await store.create('job-production-plan', { customerId: '1', jobSiteId: '2' }).save();

  const job = demo.db.get('job-production-plans', plan.id).one('zombie-job');
  // Shifts belong to the plan through its job, so the job that the save created is used here.
  const planned = [1, 2].map(() => demo.db.add('job-schedule-shifts', { job }));
  const offers = addTender(planned, { seller: demo.db.get('truckers', 1), status: 'offered' });
  const expected = () => offers.map((offer) => offer.flag('is-expecting-time-card'));
  expect([plan.areShiftsExpectingTimeCards, expected()]).toEqual([true, [true, true]]);

  // Only the first offer gets a value of its own, and before the plan changes, so the two can
  // differ afterwards.
  const shift = await store.find('tender-job-schedule-shift', offers[0]?.id ?? '');
  shift.explicitIsExpectingTimeCard = true;
  await shift.save();
  plan.areShiftsExpectingTimeCards = false;
  await plan.save();
  // The first shift keeps its explicit value, and the second follows the plan.
  expect(expected()).toEqual([true, false]);
});

test('a plan takes the wages of its project', async () => {
  const { store, demo } = await startServices();
  // The two projects get opposite values, so that a change of project shows in the plan.
  demo.db.get('projects', 1).set({ 'is-prevailing-wage-explicit': true });
  demo.db.get('projects', 2).set({ 'is-prevailing-wage-explicit': false });
  const values = { customerId: '1', jobSiteId: '2', projectId: '1' };
  const plan = await store.create('job-production-plan', values).save();
  expect(plan.isPrevailingWage).toBe(true);

  plan.projectId = '2';
  await plan.save();
  expect(plan.isPrevailingWage).toBe(false);
});
