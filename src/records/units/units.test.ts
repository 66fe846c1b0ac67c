import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a billable unit takes its labels and flags from both of its sides', async () => {
  const { store } = await startServices();
  const units = await store.query('service-type-unit-of-measure', {
    include: 'service-type,unit-of-measure',
    page: { limit: 100 },
  });
  const labelsOf = (flag: 'isTransportationHour' | 'isShortfallCustomerAmount' | 'isTon' | 'isDisallowed') =>
    units.filter((unit) => unit[flag]).map(({ label }) => label);

  expect([units[0]?.serverLabel, units[0]?.shortLabel]).toEqual(['Transportation Hour', 'Trans / hr']);
  expect(labelsOf('isTransportationHour')).toEqual(['Transportation / Hour']);
  expect(labelsOf('isShortfallCustomerAmount')).toEqual(['Shortfall / Customer Amount']);
  expect(labelsOf('isTon')).toEqual(['Transportation / Ton', 'Material / Ton']);
  expect(labelsOf('isDisallowed')).toContain('Transportation Management / Hour');
});

test('a cohort keeps the order of its members, but fetches those that are missing and lists them last', async () => {
  const { store, demo } = await startServices();
  const [trigger] = await store.query('service-type-unit-of-measure', { filter: { id: '1,3' } });
  const cohort = store.create('service-type-unit-of-measure-cohort', {
    trigger,
    serviceTypeUnitOfMeasureIds: ['2', '3', '1'],
  });
  const requestCount = demo.requests.length;

  expect((await cohort.serviceTypeUnitOfMeasures.wait())?.map(({ id }) => id)).toEqual(['3', '1', '2']);
  expect(demo.requests).toHaveLength(requestCount + 1);
});
