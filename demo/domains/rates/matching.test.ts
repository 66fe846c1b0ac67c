import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { addWorkingShift } from '../shifts/add-working-shift';
import { reConstrain } from '../time-cards/shortfalls';
import { appliesTo } from './matching';
import { priceOn } from './rates';

const NEAR_THE_JOB = { 'job-site-address-latitude': 41.6, 'job-site-address-longitude': -87.8 };

test.each([
  [{ 'loaded-miles-min': 11 }, true],
  [{ 'loaded-miles-max': 11 }, false],
  [{ 'loaded-minutes-max': 20 }, true],
  [{ 'tender-offer-lead-time-minutes-min': 24 * 60 }, true],
  [{ 'tender-offer-lead-time-minutes-max': 24 * 60 }, false],
  [{ ...NEAR_THE_JOB, 'job-site-address-proximity-meters': 200 }, true],
  [{ ...NEAR_THE_JOB, 'job-site-address-latitude': 41.7, 'job-site-address-proximity-meters': 200 }, false],
  [{ 'state-codes': ['IN', 'IL'] }, true],
  [{ 'state-codes': ['IN'] }, false],
  [{ 'country-codes': ['US'] }, true],
  [{ 'country-codes': ['CA'] }, false],
  [{ 'phase-name': 'Night Closures' }, true],
  [{ 'phase-name': 'Day Work' }, false],
])(
  'a rate for %j applies to an Illinois job 12 miles from its plant, offered two days ahead: %s',
  async (criteria, applies) => {
    const { demo } = await startServices();
    const { db } = demo;
    const { plan, shift } = addWorkingShift(db, db.calendar.at(1, '07:00'));

    plan.set({ 'calculated-miles': 12, 'driving-minutes-per-cycle': 40 });
    plan.one('job-site')?.set({
      'address-state-code': 'IL',
      'address-latitude': 41.6005,
      'address-longitude': -87.8,
    });
    db.add('job-production-plan-project-phase-revenue-items', {
      'job-production-plan': plan,
      'project-phase-revenue-item': db.add('project-phase-revenue-items', {
        'project-phase': db.add('project-phases', { name: 'Night Closures' }),
      }),
    });
    shift.one('tender')?.set({ 'created-at': db.calendar.at(-1, '07:00') });
    const rate = db.add('rates', { status: 'active', 'shift-scope': db.add('shift-scopes', criteria) });

    expect(appliesTo(rate, shift)).toBe(applies);
  },
);

test('a price follows its index by the day, and an allocated shortfall follows its guarantee', async () => {
  const { demo } = await startServices();
  const { db } = demo;
  const adjusted = db.all('rates').find((rate) => rate.many('adjustments').length > 0);
  const [entry] = adjusted?.many('adjustments.cost-index.entries') ?? [];

  adjusted?.set({ 'price-per-unit': 100 });
  adjusted?.one('adjustments')?.set({ 'zero-intercept-value': 3.5, 'zero-intercept-ratio': 0.2 });
  entry?.set({ value: '3.85' });
  expect(adjusted && priceOn(adjusted, entry?.text('start-on') ?? '')).toBe(102);

  const card = db.all('time-cards').findLast((each) => each.one('trucker')?.id === '2');
  const guarantee = db.where('shift-set-time-card-constraints', { name: 'Daily guarantee' })[0];
  const [unit] = db.where('service-type-unit-of-measures', { name: 'Shortfall Broker Amount' });
  const earned = card?.number('broker-amount') ?? 0;
  const allocation = db.add('driver-day-shortfall-allocations', {
    quantity: 100,
    'time-cards': [card],
    'service-type-unit-of-measure': unit,
    'time-card-shortfall-allocation-quantities-attributes': [
      { time_card_id: card?.id, quantity: 100, percentage: 1 },
    ],
  });

  guarantee?.set({ 'constrained-amount': earned + 250 });
  reConstrain(card ? [card] : []);
  expect(allocation.number('quantity')).toBe(250);
  expect(card?.number('broker-amount')).toBeCloseTo(earned + 250);
});
