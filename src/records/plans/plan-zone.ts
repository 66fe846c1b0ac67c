import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

export interface ZonedPlan {
  readonly timeZoneId?: Maybe<string>;
  /** What the server says for a plan that may have no zone of its own. Light copies and new plans lack it. */
  readonly goodEnoughTimeZoneId?: Maybe<string>;
}

/** The zone in which the times of a plan, or of any copy of one, are entered and shown. */
export function planZone(plan: Maybe<ZonedPlan>): string {
  return plan?.goodEnoughTimeZoneId || plan?.timeZoneId || DEFAULT_TIME_ZONE_ID;
}
