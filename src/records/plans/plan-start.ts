import { dayPartOfHour } from '@lib/dates/day-parts';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';

export interface PlanStart {
  readonly startOn: Maybe<string>;
  readonly startTime: Maybe<string>;
  readonly timeZoneId?: Maybe<string>;
}

/** The written day and time as an instant; midnight without a time. */
export function computeStartAt({ startOn, startTime, timeZoneId }: PlanStart): Date | null {
  return startOn ? instantAt(startOn, startTime || '00:00', timeZoneId || DEFAULT_TIME_ZONE_ID) : null;
}

/** The hour as written decides, so no zone is needed. */
export function isNightJob({ startOn, startTime }: PlanStart): boolean {
  return !!startOn && !!startTime && dayPartOfHour(Number.parseInt(startTime, 10)) === 'night';
}
