import { countOccurrences, groupBy } from '@spare/lists/group-by';
import { sortByLetters } from '@spare/lists/sort-by';
import { expect, test } from 'vitest';
import { chunk } from './chunk';
import { groupRecordsBy } from './group-by';
import { arraysEqual, commaListIncludes } from './membership';
import { sortBy, sortByCharacterCode, sortByDescending } from './sort-by';
import { uniq, uniqBy } from './uniq';

test('uniq compares by text, and objects without a text of their own by identity', () => {
  const [a, b] = [{ id: 1 }, { id: 2 }];

  expect(uniq([1, '1', 2])).toEqual([1, 2]);
  expect(uniq([a, b, a])).toEqual([a, b]);
  expect(uniq([[a], [b], Object.create(null)])).toHaveLength(3);
  expect(uniq([new Date(1000), new Date(1500), new Date(2000)])).toHaveLength(2);
  expect(uniqBy([{ n: 1 }, { n: '1' }, { n: NaN }, { n: NaN }], 'n')).toHaveLength(3);
});

test('sorts a copy, stably, by several keys, with missing values first', () => {
  const trucks = Object.freeze([
    { id: 1, name: 'Truck 10', tons: 5 },
    { id: 2, name: 'truck 2', tons: 5 },
    { id: 3, name: null, tons: 20 },
  ]);
  const ids = (list: { id: number }[]) => list.map(({ id }) => id);

  expect(ids(sortBy(trucks, 'name'))).toEqual([3, 2, 1]);
  expect(ids(sortBy(trucks, 'tons', (truck) => truck.name))).toEqual([2, 1, 3]);
  expect(ids(sortByDescending(trucks, 'tons'))).toEqual([3, 1, 2]);
  expect(sortByCharacterCode(['oak', 'Pine', null, 'Elm'], (text) => text)).toEqual([
    null,
    'Elm',
    'Pine',
    'oak',
  ]);
  expect(sortByLetters(['1 oak', '2 Pine', '9 Elm', '7'], (text) => text)).toEqual([
    '7',
    '9 Elm',
    '2 Pine',
    '1 oak',
  ]);
});

test('groups and counts', () => {
  const [late, early, later] = [
    { customer: 'a', hour: 9 },
    { customer: 'b', hour: 6 },
    { customer: 'a', hour: 11 },
  ];

  expect(groupBy([late, null, early, later], 'customer')).toEqual({ a: [late, later], b: [early] });
  expect(groupRecordsBy([late, early, later], { groupKey: 'customer', sortKey: 'hour' })).toEqual([
    [early],
    [late, later],
  ]);
  expect(countOccurrences(['b', '10', 'a', '2', 'b']).map(({ elem, count }) => `${elem}×${count}`)).toEqual([
    '2×1',
    '10×1',
    'b×2',
    'a×1',
  ]);
  expect(chunk([1, 2, 3], 2)).toEqual([[1, 2], [3]]);
});

test.each([
  { a: [1, 1, 2], b: [1, 2, 2], isEqual: true },
  { a: [1, 1], b: [1, 2], isEqual: false },
  { a: [1], b: [1, 1], isEqual: false },
  { a: [1], b: null, isEqual: false },
])('$a and $b hold the same: $isEqual', ({ a, b, isEqual }) => {
  expect([arraysEqual(a, b), arraysEqual(b, a)]).toEqual([isEqual, isEqual]);
});

test('a comma list is not trimmed', () => {
  expect(['a,b', 'a, b', null].map((text) => commaListIncludes(text, 'b'))).toEqual([true, false, false]);
});
