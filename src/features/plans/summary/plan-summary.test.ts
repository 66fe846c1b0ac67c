import { addPlan } from '@demo/domains/plans/add-plan';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { JobProductionPlanSummaryService } from './job-production-plan-summary';
import { SUMMARY_PLAN } from './summary-query';

test('a summary brings everything that it derives its values from', async () => {
  const { app, demo } = await startServices();
  const row = addPlan(demo.db.get('job-sites', 1), { 'job-name': 'Elm Court' });
  row
    .one('job-production-plan-trailer-classifications')
    ?.set({ 'trailer-classification': 3, 'trailer-classification-equivalent-ids': [4, 3] });

  const plan = await app
    .use(JobProductionPlanSummaryService)
    .fetchJobProductionPlanSummaryTask.perform(row.id);

  expect(plan.quantityViaMaterialTypes).toBe(780);
  expect(plan.rundown).toMatchObject({ totalProductionMinutes: 420, totalNonProductionMinutes: 30 });
  expect(plan.endTime?.toISOString()).toBe(row.get('end-at'));
  expect(plan.trailerClassificationIds).toEqual(['3', '4']);
  expect(plan.sites.map((site) => site.uniqSiteId)).toEqual(['1-J', expect.stringMatching(/^\d+-M$/)]);
  expect(plan.searchableString).toMatch(/^elm court .* editing .*binder/);
});

test('materials count in whole tons, and segments exactly', async () => {
  const { store } = await startServices();
  const materialType = store.create('job-production-plan.show.summary.material-type', {
    lbsPerCubicFoot: 100,
  });
  const plan = store.create(SUMMARY_PLAN);
  const [ton, load] = ['Ton', 'Load'].map((name) =>
    store.create('job-production-plan.show.summary.unit-of-measure', { name }),
  );
  const hauls = [12.7, 10.2].map((quantity) => ({ quantity, materialType, jobProductionPlan: plan }));

  for (const haul of [
    ...hauls.map((each) => ({ ...each, unitOfMeasure: ton })),
    { quantity: 6, materialType, jobProductionPlan: plan, unitOfMeasure: load },
  ])
    store.create('job-production-plan.show.summary.job-production-plan-material-type', haul);
  expect(plan.quantityViaMaterialTypes).toBe(22);
  expect(plan.volumeViaMaterialTypes).toBe(16);

  for (const haul of hauls)
    store.create('job-production-plan.show.summary.job-production-plan-segment', haul);
  expect(plan.quantityViaMaterialTypes).toBeCloseTo(22.9);
  expect(plan.volumeViaMaterialTypes).toBeCloseTo(16.96);
});

test.each([
  { minutes: 1200, truckCount: 4, surplus: 1 },
  { minutes: 0, truckCount: 4, surplus: null },
  { minutes: 1200, truckCount: 0, surplus: null },
])(
  '$minutes minutes of $truckCount trucks leave a surplus of $surplus',
  async ({ minutes, truckCount, surplus }) => {
    const { store } = await startServices();
    const at = '2026-01-01T00:00:00Z';
    const trucks = Array.from({ length: truckCount }, () => ({ start_at: at, end_at: at }));
    const points = [
      { at, supply: minutes, demand: minutes, practical_demand: 0, surplus: 0, practical_surplus: 0 },
    ];

    const balance = store.create(
      'job-production-plan.show.summary.job-production-plan-supply-demand-balance',
      {
        sumActualPracticalSurplus: 180,
        sumPlannedPracticalSurplus: 180,
        actualTrucks: trucks,
        plannedTrucks: trucks,
        actualBalances: points,
        plannedBalances: points,
      },
    );

    expect([balance.surplusNoOfTrucks, balance.plannedSurplusNoOfTrucks]).toEqual([surplus, surplus]);
  },
);

test.each([
  ['07:00', 'America/Chicago', ['2030-05-14']],
  ['16:30', 'America/Chicago', ['2030-05-14']],
  ['21:00', 'America/Chicago', ['2030-05-14', '2030-05-15']],
  ['16:00', 'America/Los_Angeles', ['2030-05-14']],
  [null, 'America/Chicago', ['2030-05-14']],
])('seven and a half hours from %s in %s are worked on %j', async (startTime, zone, days) => {
  const { app, demo } = await startServices();
  const row = addPlan(demo.db.get('job-sites', 1), { 'start-on': '2030-05-14' });
  row.set({ 'start-time': startTime, 'time-zone-id': zone });
  const load = () =>
    app.use(JobProductionPlanSummaryService).fetchJobProductionPlanSummaryTask.perform(row.id);

  expect((await load()).activeOnDates).toEqual(days);

  for (const segment of row.many('job-production-plan-segments')) segment.remove();
  row.set({ 'goal-hours': 7.5 });
  expect((await load()).activeOnDates).toEqual(days);

  // Somebody has typed a phone number into the field for hours.
  row.set({ 'goal-hours': 555_1234 });
  expect((await load()).activeOnDates.length).toBeLessThanOrEqual(366);
});
