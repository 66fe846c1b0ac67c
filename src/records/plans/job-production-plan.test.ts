import type { RecordOf } from '@core/store/record-types';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addMinutes } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { startServices } from '@testing/start-services';
import { TEST_TIME } from '@testing/test-time';
import { CHICAGO, DENVER } from '@testing/zones';
import { autorun } from 'mobx';
import { describe, expect, onTestFinished, test } from 'vitest';
import { formatOwnJobSiteStart } from './plan-start';

type Plan = RecordOf<'job-production-plan'>;

const START = new Date('2026-06-10T11:30:00Z');
const after = (minutes: number) => addMinutes(START, minutes);

/** Returns a plan that starts at 6:30: 480 tons at 120 tons an hour, a pause of 30 minutes, then 300 tons at 100 tons an hour. */
async function pavingPlan() {
  const services = await startServices();
  const { id } = addPlan(services.demo.db.get('job-sites', 1));
  const plan = await services.store.find('job-production-plan', id, {
    include: 'job-production-plan-segments',
  });

  return { ...services, plan };
}

async function draft(values: Partial<Plan> = {}) {
  const services = await startServices();

  return { ...services, plan: services.store.create('job-production-plan', values) };
}

describe('with segments', () => {
  test('chains them from the start, and ends where the server says it does', async () => {
    const { plan } = await pavingPlan();

    expect(plan.rundownSegments).toMatchObject({
      totalTonnage: 780,
      totalDuration: 450,
      totalProductionMinutes: 420,
      totalNonProductionMinutes: 30,
      stretches: [
        { startTime: START, endTime: after(240), previousUnproductiveMins: null },
        { startTime: after(240), priorTotalTonnage: 480, previousUnproductiveMins: null },
        {
          startTime: after(270),
          priorDuration: 270,
          postTotalTonnage: 780,
          previousUnproductiveMins: 30,
          priorUnproductiveMins: 30,
        },
      ],
    });
    expect([plan.resolvedGoalQuantity, plan.resolvedGoalHours, plan.resolvedGoalRate]).toEqual([
      780, 7.5, 104,
    ]);
    expect([plan.endAt, plan.savedEndAt]).toEqual([after(450), after(450)]);
  });

  test("a template's segments begin at its time of day, whatever the time is now", async () => {
    const { demo, store } = await startServices();
    const { id } = addPlan(demo.db.get('job-sites', 1), { 'is-template': true, 'start-on': null });
    const template = await store.find('job-production-plan', id, { include: 'job-production-plan-segments' });

    const starts = template.rundownSegments.stretches.map(({ startTime }) => timeOf(startTime, CHICAGO));
    expect(starts).toEqual(['06:30', '10:30', '11:00']);
  });

  test('follows an edit at once, but leaves out an unsaved segment', async () => {
    const { plan, store } = await pavingPlan();
    const [first, , last] = plan.jobProductionPlanSegmentsSorted;

    Object.assign(first ?? {}, { quantity: 240 });
    const unsaved = store.create('job-production-plan-segment', {
      jobProductionPlan: plan,
      nonProductionMinutes: 60,
    });

    expect([last?.startTime, plan.endAt, unsaved.startTime]).toEqual([after(150), after(330), undefined]);
  });

  test('knows what should be down at any time', async () => {
    const { plan } = await pavingPlan();

    expect([-30, 90.9, 255, 330, 900].map((minutes) => plan.plannedProductionAsOf(after(minutes)))).toEqual([
      0, 180, 480, 580, 780,
    ]);
    expect(await plan.getPlannedProductionAsOfTask.perform()).toBe(420);
  });

  test('takes a cycle parameter from the segment being worked, or the one before a pause', async () => {
    const { plan } = await pavingPlan();
    for (const [index, segment] of plan.jobProductionPlanSegmentsSorted.entries())
      segment.tonsPerCycle = 10 + index;

    expect(
      [10, 240, 255, 300, 900].map((minutes) => plan.getSegmentAttribute(after(minutes), 'tonsPerCycle')),
    ).toEqual([10, 10, 10, 12, 12]);
  });
});

describe('without segments', () => {
  test('resolves its goals from its materials, then its own figures', async () => {
    const { plan, store } = await draft();
    const goals = () => [plan.resolvedGoalQuantity, plan.resolvedGoalHours, plan.resolvedGoalRate];
    expect(goals()).toEqual([0, 7, 0]);

    Object.assign(plan, { goalQuantity: 400, goalHours: 5 });
    expect(goals()).toEqual([400, 5, 80]);

    for (const quantity of [100, 150])
      store.create('job-production-plan-material-type', { jobProductionPlan: plan, quantity });
    const unitOfMeasure = store.create('unit-of-measure', { name: 'Load' });
    store.create('job-production-plan-material-type', {
      jobProductionPlan: plan,
      quantity: 6,
      unitOfMeasure,
    });
    expect(goals()).toEqual([250, 5, 50]);
  });

  test('produces at the goal rate, and nothing without one', async () => {
    const { plan } = await draft({ startAt: START });
    expect(await plan.getPlannedProductionAsOfTask.perform(after(60))).toBe(0);

    Object.assign(plan, { goalQuantity: 600, goalHours: 5 });
    expect([-10, 60, 900].map((minutes) => plan.plannedProductionAsOf(after(minutes)))).toEqual([
      0, 120, 600,
    ]);
  });

  test('produces its materials over its hours', async () => {
    const { plan, store } = await draft({ startAt: START, goalHours: 5 });
    store.create('job-production-plan-material-type', { jobProductionPlan: plan, quantity: 300 });

    expect([60, 900].map((minutes) => plan.plannedProductionAsOf(after(minutes)))).toEqual([60, 300]);
  });
});

test.each<[Partial<Plan>, string[]]>([
  [{ isTemplate: true, templateName: 'Sidewalks' }, []],
  [{}, ['startOn', 'jobSite']],
  [{ isTemplate: true }, ['templateName']],
  [{ isTemplate: true, templateName: 'Night Paving' }, ['templateName']],
  [{ startOn: '2026-02-30', jobSiteId: '1', goalHours: 0 }, ['startOn', 'goalHours']],
  [{ startOn: '2026-06-10', jobSiteId: '1', defaultMaterialTransactionTonsMax: 99.5 }, []],
  [
    { startOn: '2026-06-10', jobSiteId: '1', defaultMaterialTransactionTonsMax: 100 },
    ['defaultMaterialTransactionTonsMax'],
  ],
])('%o is refused for %j', async (values, refused) => {
  const { plan } = await draft({ customerId: '1', ...values });
  await plan.validations.validate();

  const fields = ['startOn', 'jobSite', 'templateName', 'goalHours', 'defaultMaterialTransactionTonsMax'];
  expect(fields.filter((name) => plan.validations.attr(name).isInvalid)).toEqual(refused);
  expect(plan.validations.isValid).toBe(refused.length === 0);
});

test('offers each relevant zone once', async () => {
  const { app, store, demo } = await startServices();
  demo.db.get('job-sites', 1).set({ 'address-time-zone-id': 'America/Detroit' });
  app.use(NavHierarchy).customer = store.create('customer', { defaultTimeZoneId: DENVER });

  const plan = await store.find('job-production-plan', '1', {
    include: 'job-site,job-production-plan-material-sites.material-site',
  });
  expect(plan.relevantTimeZones).toEqual([DENVER, 'America/Detroit', CHICAGO]);
});

test('notes when its values were computed, or else received', async () => {
  const { store } = await startServices();
  store.push({
    data: [
      { type: 'job-production-plans', id: '1', meta: { cached_at: '2026-06-01T00:00:00Z' } },
      { type: 'job-production-plans', id: '2' },
    ],
  });

  expect(store.peek('job-production-plan', '1')?.cachedAt).toEqual(new Date('2026-06-01T00:00:00Z'));
  expect(Number(store.peek('job-production-plan', '2')?.cachedAt)).toBeGreaterThanOrEqual(Number(TEST_TIME));
});

test('only shifts that nobody can have worked are cancellable, without a request for each one’s offers', async () => {
  const { store, demo, networkIdle } = await startServices();
  const shift = (id: string, minutesFromNow: number, relationships = {}, attributes = {}) => ({
    type: 'job-schedule-shifts',
    id,
    relationships,
    attributes: { 'start-at': addMinutes(TEST_TIME, minutesFromNow).toISOString(), ...attributes },
  });
  const offers = (...ids: string[]) => ({
    'tender-job-schedule-shifts': { data: ids.map((id) => ({ type: 'tender-job-schedule-shifts', id })) },
  });

  const shifts = [
    shift('1', 60, offers('1')),
    shift('2', -60, offers()),
    shift('3', -60, offers('2')),
    shift('4', -60),
    shift('5', 60, offers(), { 'cancelled-at': TEST_TIME.toISOString() }),
  ];
  store.push({
    data: {
      type: 'job-production-plans',
      id: '1',
      relationships: { 'job-schedule-shifts': { data: shifts.map(({ type, id }) => ({ type, id })) } },
    },
    included: shifts,
  });

  const plan = store.peek('job-production-plan', '1');
  let cancellable: string[] | undefined;
  onTestFinished(autorun(() => (cancellable = plan?.cancellableJobScheduleShifts.map(({ id }) => id))));
  await networkIdle();

  expect(cancellable).toEqual(['1', '2']);
  expect(demo.requests.filter(({ address }) => address.includes('tender-job-schedule-shifts'))).toEqual([]);
});

test.each([
  ['after the first truck', '2026-06-10', '07:30', '7:30 AM CDT at the job site'],
  ['on the next day', '2026-06-11', '06:30', 'Thu 6:30 AM CDT at the job site'],
  ['with the first truck, which says nothing new', '2026-06-10', '06:30', ''],
])('the crew comes %s', async (_, day, time, text) => {
  const { demo, store } = await startServices();
  const { id } = addPlan(demo.db.get('job-sites', 1), {
    'start-time': '06:30',
    'explicit-job-site-start-on': day,
    'explicit-job-site-start-time': time,
  });

  expect(formatOwnJobSiteStart(await store.find('job-production-plan', id))).toBe(text);
});
