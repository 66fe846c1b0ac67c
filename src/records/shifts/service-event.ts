import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, number, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { milesBetweenSites } from '@platform/maps/geometry';
import { checkCheckInTime, isCheckInOnTime } from './check-in-window';

/** The kinds that users can record. The client also saves "work_start_at" for a pre-approval, without validations. */
const SERVICE_EVENT_KINDS = ['ready_to_work'] as const;

/** Something that happened in a shift: the driver's check-in, or the start of work. */
export class ServiceEvent extends record('service-event', {
  kind: string<'ready_to_work' | 'work_start_at'>(),
  occurredAt: dateTime,
  note: string,
  occurredLatitude: string,
  occurredLongitude: string,
  milesToStartSite: number({ readOnly: true }),
  viaGps: boolean({ default: false }),
  viaMaterialTransactionAcceptance: boolean({ default: false }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'serviceEvents' }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      tenderJobScheduleShift: validates.presence(),
      kind: validates.inclusion({ in: SERVICE_EVENT_KINDS }),
      occurredAt: [
        validates.presence(),
        validates.inline(
          () =>
            this.kind !== 'ready_to_work' ||
            checkCheckInTime(this.occurredAt, this.tenderJobScheduleShift?.startAt),
        ),
      ],
    }));
  }

  get addressTimeZoneId(): Zone | null {
    return this.tenderJobScheduleShift?.timeZoneId ?? null;
  }

  /** The day of the event where the shift takes place. */
  get occurredOn(): Day | undefined {
    return this.occurredAt && this.addressTimeZoneId
      ? dayOf(this.occurredAt, this.addressTimeZoneId)
      : undefined;
  }

  /** Whether the driver has recorded this, and not a dispatcher for them. */
  get isCreatedByDriver(): boolean {
    const driverId = this.tenderJobScheduleShift?.sellerOperationsContactId;
    return Boolean(driverId) && this.createdById === driverId;
  }

  get isGeocoded(): boolean {
    return Boolean(this.occurredLatitude && this.occurredLongitude);
  }

  get isOnTime(): boolean {
    return isCheckInOnTime(this.occurredAt, this.tenderJobScheduleShift?.startAt);
  }

  /** The distance as the crow flies. Use it if the server has not measured one. */
  get computedMilesToStartSite(): number | null {
    return milesBetweenSites(
      { addressLatitude: this.occurredLatitude, addressLongitude: this.occurredLongitude },
      this.tenderJobScheduleShift?.jobScheduleShift?.startSite,
    );
  }

  /** In miles. */
  get maximumDistanceFromJobSite() {
    return 1;
  }

  /** Null if the distance is unknown. */
  get isNearby(): boolean | null {
    const miles = this.milesToStartSite || this.computedMilesToStartSite;
    return miles ? miles <= this.maximumDistanceFromJobSite : null;
  }
}
