import { addHours } from '@lib/dates/instant';
import { MAX_WORK_HOURS } from './tender-job-schedule-shift';

/**
 * Returns the filter for yesterday's shifts that may still be running, so that a page about today can show them, too. Returns
 * undefined later in the day, when even the longest shift is over.
 */
export function mayStillGoOn(startOfToday: Date, now: Date): Record<string, string> | undefined {
  const earliest = addHours(now, -MAX_WORK_HOURS);

  return earliest < startOfToday
    ? { 'start-at-min': earliest.toISOString(), 'start-at-max': startOfToday.toISOString() }
    : undefined;
}
