import { expect, test } from 'vitest';
import { SummaryTable } from './summary-table';

const response = {
  levels: ['broker', 'customer'],
  headers: ['broker', 'broker_name', 'customer', 'customer_name', 'tons_sum'],
  values: [
    [1, 'Ovan North of Ovan Lake', 7, 'Acme', 10],
    [1, 'Renamed', 7, 'Acme', 99],
    [2, 'South', null, null, 5],
    [null, null, null, null, 114],
  ],
};

test('the total is kept apart from the groups, but a group with one blank level is not taken for it', () => {
  const table = new SummaryTable({ ...response, hasTotal: true });

  expect(table.rows.map((row) => row.tons_sum)).toEqual([10, 99, 5]);
  expect(table.total?.tons_sum).toBe(114);
  expect(new SummaryTable(response).rows).toHaveLength(4);
});

test('a group without a value in its only level stays beside the total, so that the rows add up to it', () => {
  const headers = ['driver', 'driver_name', 'shift_count'];
  const values = [
    [null, null, 2],
    [7, 'Ann Lee', 3],
    [null, null, 5],
  ];
  const { rows, total } = new SummaryTable({ levels: ['driver'], headers, values, hasTotal: true });

  expect([rows.map((row) => row.shift_count), total?.shift_count]).toEqual([[2, 3], 5]);
});

test('lookups and member lists take the first row of an id, whether it is given as text or as a number', () => {
  const table = new SummaryTable({ ...response, hasTotal: true });

  expect(table.getMetric(['1', 7], 'tons_sum')).toBe(10);
  expect(table.getMetric([1, 8], 'tons_sum')).toBeNull();
  expect(table.getMetric([1, 7], 'hours_sum')).toBeNull();
  expect(table.membersOf('customer')).toEqual([{ id: '7', name: 'Acme' }]);
  expect(table.membersOf('broker').map(({ name }) => name)).toEqual(['North of Ovan Lake', 'South']);
});
