import { normalDistribution } from '@spare/records/reference/normal-distribution';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { NormalDistribution } from './normal-distribution';

test('filter options are asked for as the common resource, and come with text ids', async () => {
  const { store, demo } = await startServices();
  const info = store.create('customer-model-filter-info', { filterKeys: 'trailer_classification' });
  expect(info.trailerClassificationOptions).toBeUndefined();

  const options = [[[7, 'Semi']], [[8, 'Later']]].map((pairs) => ({
    filter: 'trailer_classification',
    options: pairs,
  }));
  const body = JSON.stringify({ data: { type: 'model-filter-infos', id: '1', attributes: { options } } });
  demo.faults.add({ method: 'POST', path: '/v1/model-filter-infos', status: 201, body });
  await info.save();

  expect(demo.requests.at(-1)?.body).toMatchObject({
    data: { type: 'model-filter-infos', attributes: { 'resource-type': 'customer' } },
  });
  expect(info.trailerClassificationOptions).toEqual([{ id: '7', name: 'Semi' }]);
});

test('a distribution is made of whole numbers from 0 up', () => {
  const isValid = (mean: number | string) => new NormalDistribution({ mean }).validations.isValid;
  expect([0, '3', -1, 2.5, ''].map(isValid)).toEqual([true, true, false, false, false]);
});

test('a distribution travels under its underscored keys', async () => {
  const { app } = await startServices();
  const { transform } = normalDistribution;
  const loaded = transform.deserialize({ class_name: 'Other', mean: '12', standard_deviation: 3 }, app);

  expect(transform.serialize(loaded as NormalDistribution)).toEqual({
    class_name: 'NormalDistribution',
    mean: 12,
    standard_deviation: 3,
  });
  expect(transform.deserialize(null, app)).toBeNull();
});
