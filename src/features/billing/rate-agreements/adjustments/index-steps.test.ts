import { expect, test } from 'vitest';
import { indexSteps } from './index-steps';

test('the steps lie around the base, and an entry that equals one is listed once', () => {
  expect(indexSteps(4, ['2.8', '4.1', 'n/a'])).toEqual([
    2.8, 3.2, 3.6, 4, 4.1, 4.4, 4.8, 5.2, 5.6, 6, 6.4, 6.8, 7.2,
  ]);
  expect(indexSteps(4, [], 1).slice(0, 2)).toEqual([1, 2]);
  expect(indexSteps(null, ['3.9', '3.1'])).toEqual([3.1, 3.9]);
});
