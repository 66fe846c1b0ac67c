import type { RecordOf } from '@core/store/record-types';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

/** The zone of the organization to which a machine belongs. A person may belong to several, so none is named. */
export function absenceZone(
  resource: Maybe<RecordOf<'user' | 'equipment' | 'tractor' | 'trailer'>>,
): Maybe<Zone> {
  if (!resource || resource.isA('user')) return null;

  return (resource.isA('equipment') ? resource.organization : resource.trucker)?.defaultTimeZoneId;
}
