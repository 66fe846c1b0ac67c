import { hoursBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

const HOURS_BEFORE_PLAN = 4;
const HOURS_AFTER_JOB_SITE_START = 18;

/** Whether a start is plausible for the plan. If it is far off, the user has probably mistaken the day, or AM and PM. */
export function isShiftStartAtValid(
  startAt: Date,
  { startAtComputed, jobSiteStartAt }: { startAtComputed: Maybe<Date>; jobSiteStartAt: Maybe<Date> },
): boolean {
  if (!jobSiteStartAt) return true;

  return (
    hoursBetween(startAt, startAtComputed ?? jobSiteStartAt) < HOURS_BEFORE_PLAN &&
    hoursBetween(jobSiteStartAt, startAt) < HOURS_AFTER_JOB_SITE_START
  );
}
