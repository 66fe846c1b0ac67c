import { expect, test } from 'vitest';
import { swappedDetails } from './swapped-details';

const detailsOf = (shares: Record<number, number>) =>
  Object.entries(shares).map(([costCodeId, percentage]) => ({ costCodeId, percentage }));

test.each([
  ['joins the target’s share', { 1: 0.6, 2: 0.4 }, {}, { 2: 1 }],
  ['keeps a third code', { 1: 0.6, 3: 0.4 }, {}, { 2: 0.6, 3: 0.4 }],
  ['changes nothing where only the target is', { 2: 0.7, 3: 0.3 }, {}, { 2: 0.7, 3: 0.3 }],
  ['takes the whole where neither is', { 3: 1 }, {}, { 2: 1 }],
  ['takes the whole when told to', { 1: 0.6, 3: 0.4 }, { isAllocatingAll: true }, { 2: 1 }],
  ['takes the whole without a source', { 2: 0.6, 3: 0.4 }, { sourceId: null }, { 2: 1 }],
])('swapping code 1 for code 2 %s', (_, before, options, after) => {
  const swap = { sourceId: '1', targetId: '2', isAllocatingAll: false, ...options };

  expect(swappedDetails(detailsOf(before), swap)).toEqual(detailsOf(after));
});
