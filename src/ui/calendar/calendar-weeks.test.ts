import { expect, it } from 'vitest';
import { calendarWeeks } from './calendar-weeks';

const MAY = { startOn: '2024-05-01', endOn: '2024-05-31' };

it('lays out whole weeks round the range', () => {
  const weeks = calendarWeeks(MAY, '2024-05-14');
  const days = weeks.flatMap((week) => week.days);

  expect(days).toHaveLength(35);
  expect(days[0]).toMatchObject({ date: '2024-04-28', dayOfWeek: 0, isInRange: false });
  expect(days.at(-1)).toMatchObject({ date: '2024-06-01', isFirstDayOfMonth: true, isInRange: false });
  expect(days.filter((day) => day.isInRange)).toHaveLength(31);
  expect(days.filter((day) => day.isToday)).toMatchObject([{ dayOfMonth: 14 }]);
  expect(weeks.filter((week) => week.isFirstFullWeekInMonth)).toMatchObject([{ offset: 1 }]);
});

it.each([
  [[1, 2, 3, 4, 5], 5],
  [[], 7],
  [undefined, 7],
])('with the weekdays %j has %i active days a week', (activeOnDays, count) => {
  const [week] = calendarWeeks({ ...MAY, activeOnDays }, '');

  expect(week?.days.filter((day) => day.isActiveOn)).toHaveLength(count);
});
