import type { Instant } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';

/** Returns a function that formats a time of day in the plan's time zone. */
export function usePlanTime({ zone }: { zone: Zone }): (at: Maybe<Instant>) => string {
  const formatDateTime = useFormatDateTime();

  return (at) => formatDateTime(at, 'LT', { timeZone: zone });
}
