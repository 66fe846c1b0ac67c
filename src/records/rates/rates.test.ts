import { flashTexts } from '@testing/flash-texts';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { TEST_TIME } from '@testing/test-time';
import { assert, expect, test } from 'vitest';
import { DriverDayTimeCardConstraintMetadata } from './driver-day-time-card-constraint-metadata';
import { RATE_INCLUDES } from './rate';
import { RateCopies } from './rate-copies';
import { RateMetadata } from './rate-metadata';

test.each([
  ['at the zero intercept', 4, {}, 0],
  ['above it', 5, {}, 5],
  ['below it', 3, {}, -5],
  ['over the maximum', 5, { adjustmentMax: 3 }, 3],
  ['positive but under the minimum', 4.2, { adjustmentMin: 2 }, 2],
  ['negative and under the minimum', 3, { adjustmentMin: 2 }, 0],
  ['without a value', null, { adjustmentMin: 2 }, 0],
])('an adjustment with the index %s', async (_case, value, bounds, amount) => {
  const { store } = await startServices();
  const rate = store.create('rate', { pricePerUnit: 100 });
  const adjustment = store.create('rate-adjustment', {
    rate,
    zeroInterceptValue: 4,
    zeroInterceptRatio: 0.2,
    ...bounds,
  });

  expect(adjustment.amountAt(value)).toBeCloseTo(amount);
});

test("a rate's price follows the index entry that holds today", async () => {
  const { store, demo } = await startServices();
  const id = String(demo.db.get('rate-adjustments', 1).one('rate')?.id);
  const rate = await store.find('rate', id, { include: RATE_INCLUDES.join(',') });

  expect(rate.adjustedPricePerUnit).toBeCloseTo(112 + (3.74 / 3.5 - 1) * 0.2 * 112);
});

test('an entry is active from its first day to its last, and can be deleted only while unused', async () => {
  const { store, demo } = await startServices();
  const stateOf = (first: number, last: number) => {
    const { calendar } = demo.db;
    const entry = store.create('cost-index-entry', {
      startOn: calendar.day(first),
      endOn: calendar.day(last),
    });
    return [entry.isActive, entry.isUpcoming];
  };
  expect([stateOf(0, 0), stateOf(1, 2), stateOf(-2, -1)]).toEqual([
    [true, false],
    [false, true],
    [false, false],
  ]);

  const entries = await store.query('cost-index-entry', { filter: { 'cost-index': 1 } });
  for (const entry of entries) entry.mergeMeta({ current_user_can_destroy: true });
  expect(entries.map(({ canDelete }) => canDelete)).toEqual([false, false, false, true]);
});

test.each([
  ['admin', true],
  ['driver', false],
] as const)("whether the %s may edit a customer's agreement: %s", async (as, isEditable) => {
  const { store } = await startSession({ as });

  expect(await (await store.find('rate-agreement', '1')).isEditableTask.wait()).toBe(isEditable);
  expect(await store.create('rate-agreement').isEditableTask.wait()).toBe(false);
});

test("a new scope lies with the agreement's buyer", async () => {
  const { store } = await startServices();
  const [agreement] = await store.query('rate-agreement', { filter: { seller: 'Trucker|2' } });
  assert(agreement);
  const scope = await agreement.newShiftScopeTask.perform();

  expect([scope.organizationModelName, scope.organizationType, scope.tenderType]).toEqual([
    'broker',
    'Broker',
    'BrokerTender',
  ]);
  expect([scope.buyerIds, scope.sellerIds]).toEqual([['1'], ['2']]);
});

test('a copied rate gets adjustments of its own, and its source keeps those that it had', async () => {
  const { store, demo } = await startServices();
  const source = demo.db.get('rate-adjustments', 1).one('rate');
  assert(source);
  source.set({ 'material-types': [demo.db.all('material-types')[0]] });
  const agreement = demo.db.add('rate-agreements', { buyer: 'Customer|2', seller: 'Broker|1' });

  const rate = await store.find('rate', source.id);
  const copy = await rate.copyTask.perform(await store.find('rate-agreement', agreement.id));
  await copy.save();
  await Promise.all(copy.adjustments.map((adjustment) => adjustment.save()));

  const saved = demo.db.get('rates', copy.id);
  expect(saved.one('rated')).toBe(agreement);
  expect(saved.number('price-per-unit')).toBe(source.number('price-per-unit'));
  for (const path of ['service-type-unit-of-measure', 'material-types', 'adjustments.cost-index'])
    expect(saved.many(path).map(({ id }) => id)).toEqual([source.one(path)?.id]);

  expect(rate.idsOf('adjustments')).toEqual(['1']);
  expect(source.many('adjustments').map(({ id }) => id)).toEqual(['1']);
});

test("the choices of rates and constraints are the server's", async () => {
  const { app, networkIdle } = await startServices();
  const rates = app.use(RateMetadata);
  const constraints = app.use(DriverDayTimeCardConstraintMetadata);
  expect(rates.importances).toEqual(['low', 'default', 'high', 'high_001']);

  await networkIdle();
  expect([rates.statuses, rates.importances]).toEqual([
    ['active', 'inactive'],
    ['low', 'default', 'high'],
  ]);
  expect(constraints.constraintTypes).toContain('minimum');
  expect(constraints.serviceTypeUnitOfMeasuresConstraintTypes).toContain('applicable');
  expect(constraints.shiftSetGroupedBys).toContain('customer');
});

test('whoever has rates copied reads later which organizations got none', async () => {
  const { app, store, demo } = await startServices();
  const [failed, made] = [1, 2].map((id) =>
    demo.db.add('rate-agreement-copiers', { 'target-organization': `Customer|${id}` }),
  );
  assert(failed && made);
  const copiers = await Promise.all([failed, made].map(({ id }) => store.find('rate-agreement-copier', id)));

  failed.set({ 'processed-at': TEST_TIME, 'work-errors': ['No such template'] });
  made.set({ 'processed-at': TEST_TIME, 'work-errors': [] });
  await app.use(RateCopies).followTask.perform(copiers);

  expect(flashTexts(app)).toEqual([
    `The rates could not be copied to:\n${demo.db.get('customers', 1).text('company-name')}`,
  ]);
});
