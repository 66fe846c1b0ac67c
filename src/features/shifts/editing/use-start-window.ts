import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { useFormatInPlace } from '@platform/time/use-format-date-time';

interface FlexibleStart {
  startAtMin: Maybe<Date>;
  startAtMax: Maybe<Date>;
}

/** Returns " between 6:00 AM and 8:00 AM", or nothing if the shift may start at any time. */
export function useStartWindow({ startAtMin, startAtMax }: FlexibleStart, timeZoneId: Zone): string {
  const formatInPlace = useFormatInPlace();
  const [earliest, latest] = [startAtMin, startAtMax].map((at) => formatInPlace(at, 'LT', timeZoneId));

  return earliest && latest ? ` between ${earliest} and ${latest}` : '';
}
