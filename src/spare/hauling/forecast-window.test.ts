import { range } from '@lib/lists/range';
import type { HourlyForecast } from '@platform/weather/weather';
import { expect, test } from 'vitest';
import { filterForDate } from './forecast-window';

const at = (hour: number) => new Date(Date.UTC(2026, 5, 10, hour));
const summary = range(0, 23).map((hour) => ({ dt: Number(at(hour)) / 1000 }) as HourlyForecast);

test.each([
  [undefined, range(7, 13)],
  [at(9), [7, 8]],
  [at(5), []],
])('a window from 6 until %s has the hours %j', (endAt, hours) => {
  const forecast = filterForDate({ summary, lastRequestedAt: at(1) }, at(6), endAt);

  expect(forecast.summary.map(({ dt }) => new Date(dt * 1000).getUTCHours())).toEqual(hours);
  expect(forecast.lastRequestedAt).toEqual(at(1));
});
