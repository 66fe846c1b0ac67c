import { expect, it } from 'vitest';
import { calendarWeeks } from './calendar-weeks';

it('lays out whole weeks round the range', () => {
  const weeks = calendarWeeks({ startOn: '2024-05-01', endOn: '2024-05-31' }, '2024-05-14');
  const days = weeks.flat();

  expect(weeks.map((week) => week.length)).toEqual([7, 7, 7, 7, 7]);
  expect(days[0]).toMatchObject({ date: '2024-04-28', isInRange: false });
  expect(days.at(-1)).toMatchObject({ date: '2024-06-01', isInRange: false });
  expect(days.filter((day) => day.isInRange)).toHaveLength(31);
  expect(days.filter((day) => day.isToday)).toMatchObject([{ dayOfMonth: 14 }]);
});
