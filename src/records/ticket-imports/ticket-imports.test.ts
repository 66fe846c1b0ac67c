import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

const table = {
  headers: ['ticket_number', 'tons'],
  rows: [
    ['A', '12.5 tons'],
    ['B', 'n/a'],
    ['C', 20],
    ['D', null],
  ],
};

it.each([
  ['counts a cell without a number as 0', { transformResult: table }, 32.5],
  ['has no tons with errors', { transformResult: { ...table, errors: ['Row 2'] } }, 0],
  ['has no tons when reading failed', { transformResult: table, transformError: 'Not a table' }, 0],
  ['has no tons before it is read', {}, 0],
])('a ticket report %s', async (_, values, tons) => {
  const { store } = await startServices();

  expect(store.create('ticket-report', values).tonsSum).toBe(tons);
});

it.each([
  [
    {
      truck_name: 'Blue 4',
      truck_id: '4',
      cost_code: '',
      ticket_purchase_order: 'PO-1',
      material_id: 'CA6',
      material_description: 'Stone',
    },
    ['Blue 4', 'PO-1', 'CA6 (Stone)'],
  ],
  [{ truck_id: '4', cost_code: '210', material_id: 'CA6', material_description: ' ' }, ['4', '210', 'CA6']],
])('a raw ticket takes the first key that has a value', async (rawData, expected) => {
  const { store } = await startServices();
  const raw = store.create('raw-material-transaction', { rawData });

  expect([raw.truckName, raw.costCode, raw.materialIdAndDescription]).toEqual(expected);
});

it('pairs the examples of a vehicle pattern, and saves them apart and without the company name', async () => {
  const { store, demo } = await startServices();
  const pattern = {
    name: 'Fleet',
    pattern: '^T(\\d+)$',
    normalization: '$1',
    examples: ['T4', 'T17'],
    formatted_examples: ['4', '17'],
  };
  const row = demo.db.add('ticket-report-types', {
    broker: 1,
    'truckers-config': [{ id: 1, company_name: 'Some Hauling', vehicles_patterns: [pattern] }],
  });

  const type = await store.find('ticket-report-type', row.id);
  expect(type.truckersConfig[0]?.vehiclesPatterns[0]?.examples[1]).toEqual({ input: 'T17', output: '17' });

  await type.save();
  expect(row.get('truckers-config')).toEqual([{ id: 1, vehicles_patterns: [pattern] }]);
});
