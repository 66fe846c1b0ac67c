import { belongsTo, hasMany, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Query } from '@data/server/query';
import type { VersionChange } from '@features/plans/activity/version-change';
import { isBefore, isSameInstant, latest, sortByDate } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { isValidDate, toDate } from '@lib/dates/instant';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'accepted-shifts';
const INCLUDED = { sync: true } as const;

export const ACCEPTED_SHIFT = 'accepted-shifts.tender-job-schedule-shift';

export const ACCEPTED_SHIFT_QUERY = {
  include: 'job-schedule-shift,broker-tender.tender-status-changes',
  meta: { job_schedule_shift: 'version_changes,job_production_plan_job_name' },
} satisfies Query;

/** A working shift, with the times that its trucker has agreed to. */
export class AcceptedShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'endAt', 'timeZoneId', 'sellerOperationsContact', 'serviceEvents'],
  {
    brokerTender: belongsTo('broker-tender', INCLUDED),
    jobScheduleShift: belongsTo('job-schedule-shift', INCLUDED),
  },
) {
  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }

  /** Whether the same driver is booked for another shift at the same time. Load both shifts with their drivers. */
  isDoubleBookedWith(other: AcceptedShift): boolean {
    return (
      other !== this &&
      !!this.sellerOperationsContactId &&
      other.sellerOperationsContactId === this.sellerOperationsContactId &&
      isBefore(this.startAt, other.endAt) &&
      isBefore(other.startAt, this.endAt)
    );
  }

  /** The start to which the trucker agreed, if the shift has been moved since. */
  get movedFrom(): Date | undefined {
    const [acceptedStart] = this.formerStarts;
    return isSameInstant(acceptedStart, this.startAt) ? undefined : acceptedStart;
  }

  /** Every start that the shift has had since it was accepted. A week of rain can move it several times. */
  get formerStarts(): Date[] {
    const acceptances = this.brokerTender?.tenderStatusChanges.filter(({ status }) => status === 'accepted');
    const acceptedAt = latest((acceptances ?? []).map(({ changedAt }) => changedAt));
    if (!acceptedAt) return [];

    return sortByDate(this.jobScheduleShift?.meta.version_changes ?? [], 'at')
      .filter(({ at }) => at && toDate(at) > acceptedAt)
      .map(({ changes }) => toDate(String(changes?.start_at?.[0])))
      .filter(isValidDate);
  }
}

export class AcceptedPlannedShift extends lightCopy(FOLDER, 'job-schedule-shift', [], {
  meta: meta<{ version_changes: readonly VersionChange[]; job_production_plan_job_name: string | null }>(),
}) {}

export class AcceptedTender extends lightCopy(FOLDER, 'broker-tender', [], {
  tenderStatusChanges: hasMany('tender-status-change', INCLUDED),
}) {}

export class AcceptedTenderChange extends lightCopy(FOLDER, 'tender-status-change', [
  'status',
  'changedAt',
]) {}
