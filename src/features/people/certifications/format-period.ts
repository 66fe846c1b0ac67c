import { formatInZone } from '@lib/dates/format-in-zone';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Returns the days from `start` to `end`, either of which may be missing. */
export function formatPeriod(start: Maybe<Date>, end: Maybe<Date>, zone: Zone): string {
  const [from, until] = [start, end].map((instant) => formatInZone(instant, 'll', zone));

  if (from && until) return `${from} – ${until}`;
  if (from) return `From ${from}`;

  return until ? `Until ${until}` : 'At all times';
}
