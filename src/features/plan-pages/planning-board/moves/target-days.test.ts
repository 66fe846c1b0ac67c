import { expect, test } from 'vitest';
import { type MoveSettings, targetDays } from './target-days';

// June 2026 begins on a Monday.
const june = (day: number) => `2026-06-${String(day).padStart(2, '0')}`;

test.each<[string, number[], Partial<MoveSettings>, number[]]>([
  ['a weekend is stepped over', [4, 5, 8], {}, [5, 8, 9]],
  ['no two days are given the same one', [4, 5, 8], { movePlanByDays: 2 }, [8, 9, 10]],
  ['a weekend is skipped backwards too', [8, 9], { movePlanByDays: -1 }, [5, 8]],
  ['a far weekend is skipped too', [5], { movePlanByDays: 15 }, [22]],
  ['Saturdays may be worked', [5], { isSkippingSaturdays: false }, [6]],
  ['a holiday is stepped over', [5], { furtherSkipDays: [june(8)] }, [9]],
  ['a gap absorbs the move', [1, 2, 4, 5], { shouldCompactDays: true }, [2, 3, 4, 5]],
  ['a gap absorbs a move back', [2, 4, 5], { shouldCompactDays: true, movePlanByDays: -1 }, [2, 3, 4]],
])('%s', (_, days, settings, expected) => {
  const targets = targetDays(days.map(june), {
    movePlanByDays: 1,
    isSkippingSaturdays: true,
    isSkippingSundays: true,
    furtherSkipDays: [],
    shouldCompactDays: false,
    ...settings,
  });

  expect(days.map((day) => targets.get(june(day)))).toEqual(expected.map(june));
});
