import { belongsTo, dateTime, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { dayOf } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { isPartialUnavailability, unavailabilityGroupKey } from './unavailability-period';

/** A time in which a person, a piece of equipment, a tractor or a trailer cannot be scheduled. */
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

  get startOn(): string | undefined {
    return this.dayOnDevice(this.startAt);
  }

  get endOn(): string | undefined {
    return this.dayOnDevice(this.endAt);
  }

  private dayOnDevice(instant: Maybe<Date>): string | undefined {
    return instant ? dayOf(instant, readersZone(this.use(Clock))) : undefined;
  }
}
