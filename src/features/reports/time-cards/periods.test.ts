import { expect, test } from 'vitest';
import { lastTwoWeeks, previousDateRanges } from './periods';

test('the two weeks before are a day shorter, and a year back keeps the dates', () => {
  const days = lastTwoWeeks('2024-04-15');

  expect(days).toEqual({ startOn: '2024-04-01', endOn: '2024-04-14' });
  expect(previousDateRanges(days)).toEqual({
    None: null,
    'Previous 14 Days': { startOn: '2024-03-19', endOn: '2024-03-31' },
    'Year Over Year': { startOn: '2023-04-01', endOn: '2023-04-14' },
  });
});
