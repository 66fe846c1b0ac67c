import type { Row } from '@demo/database/row';
import { Random } from '@demo/engine/random';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { daysApart, daysBetween, firstDayOf, weekdayOf } from '@lib/dates/day';
import { inZone } from '@lib/dates/instant';
import { range } from '@lib/lists/range';

const HOURS: Record<string, readonly number[]> = {
  day: range(7, 16),
  night: [...range(19, 23), ...range(0, 4)],
};

const MOST_DAYS = 10 * 366;

/**
 * Invents the past weather: warmer in July and in the afternoon, colder to the north. The same place and time always get the same
 * weather.
 */
function weatherOf(latitude: number, place: string, date: string) {
  const random = new Random(`${place} ${date}`);
  const season = Math.sin((2 * Math.PI * (daysApart(firstDayOf('year', date), date) - 105)) / 365);
  const mean = 52 - 1.5 * (latitude - 40) + 27 * season + random.integer(-9, 9);
  const rain = random.chance(0.27) ? random.decimal(0, 0.15) : 0;

  return {
    temperatureAt: (hour: number) => mean + 9 * Math.sin((2 * Math.PI * (hour - 9)) / 24),
    rainAt: (hour: number) => (hour % 4 < 2 ? rain : 0),
  };
}

function periodOf(date: string, level: string): string {
  if (level === 'year') return date.slice(0, 4);
  if (level === 'month') return date.slice(0, 7);

  const { weekYear, weekNumber } = inZone(`${date}T12:00:00Z`, 'utc');
  return `${weekYear}-W${String(weekNumber).padStart(2, '0')}`;
}

function resultsOf(statistic: Row) {
  const latitude = statistic.number('latitude');
  const place = `${latitude.toFixed(1)} ${statistic.number('longitude').toFixed(1)}`;
  const hours = HOURS[statistic.text('window')] ?? range(0, 23);
  const workDays = (statistic.get('work-days') as unknown[]).map(Number);
  const counts = new Map<string, { window_count: number; workable_window_count: number }>();

  for (const date of daysBetween(statistic.text('date-min'), statistic.text('date-max'))) {
    if (workDays.length > 0 && !workDays.includes(weekdayOf(date))) continue;

    const weather = weatherOf(latitude, place, date);
    const pavingHours = hours.filter(
      (hour) =>
        weather.temperatureAt(hour) >= statistic.number('hour-minimum-temp-f') &&
        weather.rainAt(hour) <= statistic.number('hour-maximum-precip-in'),
    );
    const isWorkable =
      pavingHours.length / hours.length >= statistic.number('window-minimum-paving-hour-pct');

    const period = periodOf(date, statistic.text('agg-level'));
    const count = counts.get(period) ?? { window_count: 0, workable_window_count: 0 };
    counts.set(period, {
      window_count: count.window_count + 1,
      workable_window_count: count.workable_window_count + Number(isWorkable),
    });
  }

  return [...counts].map(([period, count]) => ({ period, ...count }));
}

export const pavingStatistics = resource('sandrel-actual-statistics', {
  required: ['latitude', 'longitude', 'date-min', 'date-max'],
  validate(statistic) {
    const days = daysApart(statistic.text('date-min'), statistic.text('date-max'));
    if (days < 0) throw invalid({ 'date-max': 'must not be before the first day' });
    if (days > MOST_DAYS) throw invalid({ 'date-max': 'must be within ten years of the first day' });
  },
  onCreate(statistic) {
    statistic.set({ results: resultsOf(statistic), 'results-at': statistic.db.calendar.now });
  },
});
