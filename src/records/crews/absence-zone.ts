import type { RecordOf } from '@core/store/record-types';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** Returns the time zone of a machine's owner. Returns null for a person, who may belong to several organizations. */
export function absenceZone(
  resource: Maybe<RecordOf<'user' | 'equipment' | 'tractor' | 'trailer'>>,
): Maybe<Zone> {
  if (!resource || resource.isA('user')) return null;

  return (resource.isA('equipment') ? resource.organization : resource.trucker)?.defaultTimeZoneId;
}
