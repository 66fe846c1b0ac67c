import { spawn } from '@core/tasks/spawn';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { assert, expect, test } from 'vitest';
import { findDriverDay } from './find-driver-day';

test("a shift's day loads with its cards, and tells which shortfalls wait to be allocated", async () => {
  const { app, store, demo } = await startSession();
  const card = demo.db.get('time-cards', 1);
  const day = await spawn(store, () => findDriverDay(app, card.one('tender-job-schedule-shift')?.id ?? ''));
  assert(day);

  expect(day.driverId).toBe(card.one('driver')?.id);
  expect(day.timeCards.map(({ id }) => id)).toEqual([card.id]);
  expect(day.pendingShortfallGroups).toEqual([]);

  const pending = {
    is_on_shortfall_tender: true,
    is_tender_amount_constrained: true,
    is_shortfall_allocatable: true,
  };
  day.mergeMeta({
    shortfall_calculation_details: [
      { customer: [{ ...pending, is_shortfall_allocated: true }] },
      { broker: [pending] },
    ],
  });
  expect(day.pendingShortfallGroups).toEqual([pending]);
});

test.each([
  ['customer', 'membershipForCustomer', 'manager', 900],
  ['customer', 'membershipForCustomer', 'operations', undefined],
  ['trucker', 'membershipForTrucker', 'manager', 700],
  ['driver', 'membershipForTrucker', 'operations', undefined],
] as const)(
  "the %s reads a day's shortfall on no other side than their own (%s, %s): %s",
  async (as, membership, kind, amount) => {
    const { store, sessionUser } = await startSession({ as });
    sessionUser[membership] = { kind };

    const pending = {
      is_on_shortfall_tender: true,
      is_tender_amount_constrained: true,
      is_shortfall_allocatable: true,
    };
    const day = store.create('trucker-shift-set');
    day.mergeMeta({
      shortfall_calculation_details: [
        { customer: [{ ...pending, shortfall_amount: 900 }] },
        { broker: [{ ...pending, shortfall_amount: 700 }] },
      ],
    });

    expect(day.pendingShortfallGroups.map((group) => group.shortfall_amount)).toEqual(amount ? [amount] : []);
  },
);

test('a shift on two days is reported and gets the first; one on none gets nothing', async () => {
  const { app, store, demo, errorReports } = await startServices();
  const dayOfShift = (id: string) => spawn(store, () => findDriverDay(app, id));

  expect(await dayOfShift(demo.db.add('tender-job-schedule-shifts').id)).toBeUndefined();
  expect(errorReports.reports).toEqual([]);

  const data = ['8', '9'].map((id) => ({ type: 'trucker-shift-sets', id }));
  demo.faults.add({ path: '/v1/trucker-shift-sets', body: JSON.stringify({ data }) });

  expect((await dayOfShift('5'))?.id).toBe('8');
  expect(errorReports.reports).toMatchObject([{ message: 'Got more than one driver day for shift 5' }]);
});

test('the choices of a filter stand in for records', async () => {
  const { store } = await startServices();
  const info = store.create('trucker-shift-set-model-filter-info', {
    options: [{ filter: 'trucker', options: [[17, 'Fox Hauling']] }],
  });

  expect(info.truckerOptions).toEqual([
    { id: '17', companyName: 'Fox Hauling', searchableString: 'Fox Hauling', modelName: 'trucker' },
  ]);
  expect(info.driverOptions).toBeUndefined();
});

test('a share of a shortfall is held to two decimals, and edited beside its stored values', async () => {
  const { store, demo } = await startServices();
  const key = 'time-card-shortfall-allocation-quantities-attributes';
  const attributes = { [key]: [{ time_card_id: 1, quantity: 12.49, percentage: 0.33333 }] };
  store.push({ data: { type: 'driver-day-shortfall-allocations', id: '1', attributes } });
  const allocation = store.peek('driver-day-shortfall-allocation', '1');
  assert(allocation);
  const share = allocation.timeCardShortfallAllocationQuantitiesAttributes[0];
  assert(share);
  expect([share.editablePercentage, share.isQuantityUpdated]).toEqual([33, true]);

  share.totalShortfallAmount = 100;
  share.updatedPercentage = 0.125;
  expect([share.updatedQuantity, share.isQuantityUpdated]).toEqual([12.5, false]);

  share.quantity = 12.4;
  expect(share.isQuantityUpdated).toBe(true);
  expect((await share.timeCardTask.wait())?.id).toBe('1');

  const body = JSON.stringify({ data: { type: 'driver-day-shortfall-allocations', id: '2' } });
  demo.faults.add({ method: 'POST', path: '/v1/driver-day-shortfall-allocations', status: 201, body });
  await store
    .create('driver-day-shortfall-allocation', { timeCardShortfallAllocationQuantitiesAttributes: [share] })
    .save();
  expect(demo.requests.at(-1)?.body).toHaveProperty(
    ['data', 'attributes', key],
    [{ time_card_id: 1, quantity: 12.4, percentage: 0.33 }],
  );
});

test('a summary has rows only with both headers and values', async () => {
  const { store } = await startServices();
  const summary = store.create('driver-day-summary', { values: [[2026, 14], [2025]] });
  expect(summary.rows).toEqual([]);

  summary.headers = ['year', 'driver_day_count'];
  expect(summary.rows).toEqual([{ year: 2026, driver_day_count: 14 }, { year: 2025 }]);
});
