import { addHours } from '@lib/dates/instant';
import type { HourlyForecast } from '@platform/weather/weather';

const USUAL_HOURS = 8;

/** The hourly weather at a site, and when it was loaded. */
export interface WeatherForecastSummary {
  readonly summary: readonly HourlyForecast[];
  readonly lastRequestedAt: Date;
}

/**
 * Returns the forecast for a part of the day. For example, a window from 6 AM has the hours from 7 AM to 1 PM, because it ends
 * after eight hours, and both ends are left out.
 */
export function filterForDate(
  { summary, lastRequestedAt }: WeatherForecastSummary,
  startAt: Date,
  endAt: Date = addHours(startAt, USUAL_HOURS),
): WeatherForecastSummary {
  const isWithin = ({ dt }: HourlyForecast) => dt * 1000 > Number(startAt) && dt * 1000 < Number(endAt);

  return { summary: summary.filter(isWithin), lastRequestedAt };
}
