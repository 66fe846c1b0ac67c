import { range } from '@lib/lists/range';
import { expect, test } from 'vitest';
import { buildSummaryCube } from './build-summary-cube';
import { cubeSortedItems, hoursOfCube } from './cube-items';
import { atIndexes, createMultiDimensionalArray, setAtIndexes } from './nested-lists';

const cube = buildSummaryCube({
  attributeHeaders: ['trucker_id', 'trucker_name', 'hour'],
  metricHeaders: ['tons_sum'],
  rows: [
    { trucker_id: 9, trucker_name: 'Old name', hour: 14, tons_sum: 1 },
    { trucker_id: '9', trucker_name: 'Ridge', hour: 14, tons_sum: '20.5' },
    { trucker_id: 9, trucker_name: 'Ridge', hour: 14, tons_sum: ' ' },
    { trucker_id: 4, trucker_name: 'Ridge', hour: 6, tons_sum: 5 },
    { trucker_id: 4, trucker_name: 'Ridge', hour: 14, tons_sum: 7 },
    { trucker_id: 7, trucker_name: 'Acme', hour: 6, tons_sum: null },
  ],
});

test.each([
  ['trucker_id trucker_name hour', 'trucker:trucker_id hour:hour'],
  ['date driver_id', 'date:date driver_id:driver_id'],
  ['date driver_id driver_name', 'date:date driver:driver_id'],
  ['driver driver_name', 'driver:driver'],
  ['job_site_id job_site_name job_number', 'job_site:job_site_id job_number:job_number'],
  [
    'material_type_id material_site_id',
    'material_type_id:material_type_id material_site_id:material_site_id',
  ],
  [
    'material_type_name material_type_id material_site_id material_site_name',
    'material_type:material_type_id material_site:material_site_id',
  ],
])('the columns %s make the dimensions %s', (headers, dimensions) => {
  const built = buildSummaryCube({ attributeHeaders: headers.split(' ') });

  expect(built.dimensions.map(({ id, root }) => `${id}:${root}`).join(' ')).toBe(dimensions);
});

test('later rows replace earlier ones, and empty cells are 0', () => {
  expect(cube.getItems('trucker')).toEqual(['9', '4', '7']);
  expect(cube.getItems('trucker', 'trucker_name')).toEqual(['Ridge', 'Ridge', 'Acme']);
  expect(cube.getNestedObject('tons_sum')).toEqual({
    9: { 14: 20.5, 6: 0 },
    4: { 14: 7, 6: 5 },
    7: { 14: 0, 6: 0 },
  });
});

test('dices and slices without changing the cube or the selection', () => {
  expect(
    cube
      .dice('trucker', Object.freeze([4, 7]))
      .slice('hour')
      .getNestedObject('tons_sum'),
  ).toEqual({ 4: 12, 7: 0 });
  expect(cube.dice('trucker', 'Ridge', 'trucker_name').slice('hour', 14).total('tons_sum')).toBe(27.5);
  expect(cube.total('tons_sum')).toBe(32.5);
});

test('sorts items by label or total, and equal labels keep their own ids', () => {
  const ids = (by: string, direction: 'asc' | 'desc') =>
    cubeSortedItems(cube, 'trucker', { attribute: 'trucker_name', by, direction }).map(({ id }) => id);

  expect(ids('this', 'asc')).toEqual(['7', '9', '4']);
  expect(ids('this', 'desc')).toEqual(['9', '4', '7']);
  expect(ids('tons_sum', 'asc')).toEqual(['7', '4', '9']);
});

test('spans the hours from the first to the last', () => {
  expect(hoursOfCube(cube)).toEqual(range(6, 14));
  expect(hoursOfCube(cube.dice('hour', []))).toEqual([]);
  expect(hoursOfCube(buildSummaryCube(null))).toHaveLength(24);
});

test('nested lists share no inner list, and a value is stored at its indexes', () => {
  const tons = createMultiDimensionalArray(0, 2, 3);

  expect(setAtIndexes(tons, 7, 1, 2)).toBe(tons[1]);
  expect(tons).toEqual([
    [0, 0, 0],
    [0, 0, 7],
  ]);
  expect([atIndexes(tons, 1, 2), atIndexes(tons, 0), createMultiDimensionalArray(5)]).toEqual([
    7,
    [0, 0, 0],
    5,
  ]);
});
