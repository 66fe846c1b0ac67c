import { belongsTo, dateTime, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { absenceZone } from './absence-zone';
import { isPartialUnavailability, unavailabilityGroupKey } from './unavailability-period';

/** A time when a person, a machine, a tractor or a trailer cannot be scheduled. */
export class ResourceUnavailability extends record(
  'resource-unavailability',
  {
    startAt: dateTime,
    endAt: dateTime,
    description: string,
    createdAt: dateTime({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),
    resource: belongsTo(['user', 'equipment', 'tractor', 'trailer'], { inverse: 'resourceUnavailabilities' }),
    createdBy: belongsTo('user'),
    meta: meta<{ version_changes: unknown }>(),
  },
  { is: ['attachable'] },
) {
  get versionChanges(): unknown {
    return this.meta.version_changes;
  }

  get isPartialUnavailability(): boolean {
    return isPartialUnavailability(this);
  }

  get groupKey(): string {
    return unavailabilityGroupKey(this);
  }

  /** The time zone of a machine's owner. Null for a person, and then the zone of the open pages counts. */
  get timeZoneId(): Maybe<Zone> {
    return absenceZone(this.resource);
  }

  get startOn(): string | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }

  get endOn(): string | undefined {
    return this.endAt ? dayOf(this.endAt, zoneOf(this)) : undefined;
  }
}
