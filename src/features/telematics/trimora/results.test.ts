import { expect, test } from 'vitest';
import { compareSeasons, countedPeriods } from './results';

test('months of different years stand side by side, and what is no count is passed over', () => {
  const ofYear = (year: number, workable: number) =>
    countedPeriods([
      { period: `${year}-02`, window_count: 20, workable_window_count: workable },
      { period: `${year}-10`, window_count: 22, workable_window_count: 18 },
      'nonsense',
    ]);

  expect(compareSeasons([ofYear(2023, 4), ofYear(2024, 7), countedPeriods(null)])).toEqual([
    { season: '02', name: 'Feb', workable: [4, 7, null] },
    { season: '10', name: 'Oct', workable: [18, 18, null] },
  ]);
});
