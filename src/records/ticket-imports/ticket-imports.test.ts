import { saveValues } from '@data/persistence/save-values';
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

  await saveValues(type, { truckersConfig: type.truckersConfig });
  expect(JSON.stringify(demo.requests.at(-1)?.body)).not.toContain('company_name');
  expect(row.get('truckers-config')).toMatchObject([{ id: 1, vehicles_patterns: [pattern] }]);
});

it('reads a report type under whatever name the server gives it', async () => {
  const { store, demo } = await startServices();
  const data = [{ type: 'quarry-ticket-report-types', id: '4', attributes: { name: 'Quarry' } }];
  const included = [{ type: 'brokers', id: '77', attributes: {} }];
  demo.faults.add({ path: '/v1/ticket-report-types', body: JSON.stringify({ data, included }) });

  await store.query('ticket-report-type', { filter: { broker: 77 } });

  expect(store.peekAll('ticket-report-type').map(({ name }) => name)).toEqual(['Quarry']);
});

it("holds a report's time card with both kinds of invoice", async () => {
  const { store, demo } = await startServices();
  const id = demo.db.all('broker-invoices')[0]?.many('time-cards')[0]?.id ?? '';

  const card = await store.find('ticket-reports.show.time-cards.time-card', id, { include: 'invoices' });

  expect(card.invoices.map(({ recordSchema }) => recordSchema.resource).toSorted()).toEqual([
    'broker-invoice',
    'trucker-invoice',
  ]);
  expect(card.invoices.every(({ totalAmount }) => totalAmount)).toBe(true);
});

it("sums an unmatched ticket's quantities", async () => {
  const { store, demo } = await startServices();
  const quantities = demo.db.get('material-transactions', 1).many('material-unit-of-measure-quantities');

  const ticket = await store.find('unmatching-management.material-transaction', '1', {
    include: 'material-unit-of-measure-quantities,source',
  });

  expect([ticket.quantitySum]).toEqual(quantities.map((quantity) => Number(quantity.get('quantity'))));
});
