import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { SegmentBalancesService } from '../balances/segment-balances-service';

/** Creates a segment of 600 tons in five hours. A truck cycle takes 71 minutes, or 88.75 with the pauses. */
async function setUp() {
  const { app, store } = await startServices();
  const plan = store.create('job-production-plan', {
    drivingMinutesPerCycle: 45.7,
    materialSiteMinutesPerCycle: 10,
    tonsPerCycle: 20,
    parallelProductionCount: 2,
    costPerTruckHour: 100,
    costPerCrewHour: 1000,
  });
  const segment = store.create('job-production-plan-segment', {
    jobProductionPlan: plan,
    quantity: 600,
    quantityPerHour: 120,
    plannedUnproductiveMinutesPerHour: 12,
  });

  return { app, store, plan, segment };
}

test('inherits a cycle parameter until it is overridden', async () => {
  const { segment, store } = await setUp();
  const write = (value: number | null) => {
    segment.resolvedTonsPerCycle = value;
    return [segment.tonsPerCycle, segment.resolvedTonsPerCycle];
  };

  expect([write(25), write(20), write(0), write(null)]).toEqual([
    [25, 25],
    [null, 20],
    [0, 0],
    [null, 20],
  ]);

  const alone = store.create('job-production-plan-segment');
  alone.resolvedTonsPerCycle = 20;
  expect(alone.tonsPerCycle).toBe(20);
});

test('works out its truck cycle, or nothing when an input is missing', async () => {
  const { segment, plan } = await setUp();

  expect(segment.cycle).toEqual({
    plannedEfficiencyPercentage: 0.8,
    peakProductionRatePerHour: 150,
    peakProductionMinutesPerTruck: 16,
    peakProductiveCycleTime: 71,
    netProductiveCycleTime: 88.75,
    supplyRatePerTruck: expect.closeTo(1200 / 71),
    optimalTruckCount: expect.closeTo(8.875),
  });

  plan.tonsPerCycle = 0;
  expect(segment.cycle).toMatchObject({ netProductiveCycleTime: null, optimalTruckCount: null });
});

test.each([
  // 10 trucks are 1.125 too many, and these wait for five hours. With 5 trucks, the crew waits.
  [10, 562.5, 0, 11.25],
  [5, 0, 3875, 0],
  [0, 0, 0, 0],
])('prices %d trucks', async (count, trucker, crew, buffer) => {
  const { segment } = await setUp();

  expect(segment.buildBalances(count)).toMatchObject({
    truckerBalance: expect.closeTo(trucker),
    crewBalance: expect.closeTo(crew),
    bufferMinutes: expect.closeTo(buffer),
  });
});

test("a plan's balance sums its segments, pauses included, over the production trucks", async () => {
  const { app, store, plan } = await setUp();
  plan.plannedNonProductionTruckCount = 1;
  store.create('job-production-plan-segment', { jobProductionPlan: plan, nonProductionMinutes: 30 });

  expect(await app.use(SegmentBalancesService).balancesOnSegmentsTask.perform(plan, 6)).toMatchObject({
    truckCount: 6,
    planBalance: {
      truckerBalance: 250,
      crewBalance: expect.closeTo(3875),
      imbalanceCost: expect.closeTo(4125),
    },
  });
});

test('the paving rate is in whole tonnes an hour', async () => {
  const { store } = await setUp();
  const calculator = store.create('production-rate-calculator', { density: 145, depth: 2, width: 12 });
  expect([calculator.productionRate, calculator.validations.messages]).toEqual([
    null,
    ['This field must be a number'],
  ]);

  calculator.speed = 30;
  expect(calculator.productionRate).toBe(237);
});
