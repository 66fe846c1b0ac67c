import { startServices } from '@testing/start-services';
import { assert, expect, test } from 'vitest';
import { surplusSegments, timeUnderPointer } from './plans/surplus-segments';
import { countedShiftsOf, trailerClassificationTallies } from './tallies';

test('requests are counted whatever the order of the shifts, and make no row of their own', async () => {
  const { store } = await startServices();
  const [belly, end, flat] = ['Belly', 'End', 'Flat'].map((name) =>
    store.create('lineup-view-only.trailer-classification', { name }),
  );

  const shifts = [
    [end, belly],
    [flat, end],
    [end, end],
  ].map(([requested, assigned]) => {
    const jobScheduleShift = store.create('lineup-view-only.job-schedule-shift', {
      trailerClassification: requested,
    });
    store.create('lineup-view-only.lineup-job-schedule-shift', {
      jobScheduleShift,
      trailerClassification: assigned,
    });
    return jobScheduleShift;
  });

  for (const order of [shifts, shifts.toReversed()]) {
    const rows = trailerClassificationTallies(order).map((row) => [
      row.trailerClassification?.name,
      row.requestedCount,
      row.shiftCount,
    ]);
    expect(rows).toEqual([
      ['Belly', 0, 1],
      ['End', 2, 2],
    ]);
  }
});

test('the shifts of a scrapped plan need no truck, although they are not cancelled', async () => {
  const { store } = await startServices();
  const [approved, scrapped] = (['approved', 'scrapped'] as const).map((status) => {
    const shift = store.create('lineup-view-only.job-schedule-shift');
    const job = store.create('lineup-view-only.job', { jobScheduleShifts: [shift] });
    return store.create('lineup-view-only.job-production-plan', { status, jobs: [job] });
  });
  assert(approved && scrapped);

  expect(scrapped.liveShifts).toHaveLength(1);
  expect(countedShiftsOf([approved, scrapped])).toEqual(approved.liveShifts);
});

test('the chart joins equal surpluses, and reads out five minutes early', () => {
  const at = (minutes: number) => new Date(Date.UTC(2030, 0, 1, 6, minutes));
  const balances = [2, 2, -1, -1, 3].map((practicalSurplus, index) => ({
    at: at(index * 15),
    practicalSurplus,
  }));

  expect(surplusSegments(balances)).toEqual([
    { startAt: at(0), endAt: at(30), practicalSurplus: 2 },
    { startAt: at(30), endAt: at(60), practicalSurplus: -1 },
    { startAt: at(60), endAt: undefined, practicalSurplus: 3 },
  ]);
  expect(timeUnderPointer(at(0), at(600), 0.5)).toEqual(at(295));
});

test.each([
  [120, 0],
  [900, 2],
  [-900, -1],
])('a surplus of %i truck-minutes is %i trucks', async (minutes, trucks) => {
  const { store } = await startServices();
  const truck = { start_at: '2030-01-01T06:00Z', end_at: '2030-01-01T16:00Z' };

  const balance = store.create('lineup-view-only.job-production-plan-supply-demand-balance', {
    sumPlannedPracticalSurplus: minutes,
    plannedTrucks: [truck, truck],
    plannedBalances: [
      {
        at: truck.start_at,
        supply: '1200',
        demand: 0,
        practical_demand: 0,
        surplus: 0,
        practical_surplus: 0,
      },
    ],
  });

  expect(balance.surplusNoOfTrucks).toBe(trucks);
});
