import { addHours } from '@lib/dates/instant';
import { MAX_WORK_HOURS } from './tender-job-schedule-shift';

/**
 * The server's filter for the shifts that began before a day and may still go on; nothing once even the longest is over. What shows
 * today has them beside today's own.
 */
export function mayStillGoOn(startOfToday: Date, now: Date): Record<string, string> | undefined {
  const earliest = addHours(now, -MAX_WORK_HOURS);

  return earliest < startOfToday
    ? { 'start-at-min': earliest.toISOString(), 'start-at-max': startOfToday.toISOString() }
    : undefined;
}
