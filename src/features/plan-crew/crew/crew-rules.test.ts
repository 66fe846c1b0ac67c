import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { getOverlappingRequirements } from './get-overlapping-requirements';
import { getFilteredCostItems, isSuggestedFor } from './requirements/cost-items';

const at = (hour: number) => new Date(Date.UTC(2025, 4, 14, hour));
const DAY = { startOn: '2025-05-14', timeZoneId: CHICAGO, customerId: '1' } as const;

const booking = (start: number, end: number, customerId = '1') => ({
  startAtEffective: at(start),
  endAtEffective: at(end),
  resourceClassificationId: '3',
  jobProductionPlan: { customerId },
});

test.each([
  ['ends on the start', booking(8, 12), true],
  ['starts on the end', booking(20, 23), true],
  ['covers all of the time', booking(11, 21), true],
  ['lies before it', booking(6, 11), false],
  ["is another customer's", booking(13, 14, '2'), false],
])('a requirement that %s', (_, requirement, overlaps) => {
  const found = getOverlappingRequirements({
    requirements: [requirement],
    ...DAY,
    startAt: at(12),
    endAt: at(20),
  });

  expect(found.length > 0).toBe(overlaps);
});

test("without an end, overlap goes by the day in the plan's zone", () => {
  const requirements = [booking(4, 14), booking(26, 30)];

  expect(getOverlappingRequirements({ requirements, ...DAY, startAt: at(12) })).toEqual([requirements[1]]);
  expect(getOverlappingRequirements({ requirements, ...DAY, classificationId: '4' })).toEqual([]);
});

test('cost items are suggested by their words, and filtered from two letters on', () => {
  const item = (name: string | null, resource = 'Labor') => ({
    projectCostClassification: { name },
    projectResourceClassification: { name: resource },
  });
  const items = [item('Operator'), item('Operator Trainee'), item(null), item('Paver', 'Equipment')];

  expect(items.filter((each) => isSuggestedFor(each, 'Equipment Operator'))).toEqual([items[0]]);
  expect(getFilteredCostItems(items, { resourceName: null, query: 'z' })).toEqual(items);
  expect(getFilteredCostItems(items, { resourceName: 'Labor', query: 'ER' })).toEqual(items.slice(0, 2));
});
