import { hasMany, meta, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { addHours, toDate } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';

interface Calculations {
  shift_implied_time_card_start_at?: string | null;
  shift_implied_time_card_end_at?: string | null;
}

export class TrackedShift extends lightCopy(
  'driver-shift-tracking',
  'tender-job-schedule-shift',
  ['startAt', 'impliedTimeCardStartAt', 'timeZoneId', 'jobScheduleShift'],
  { timeCards: hasMany('time-card'), meta: meta<{ calculations: Calculations }>() },
) {
  get endAt(): Date | null {
    return this.jobScheduleShift?.endAt ?? null;
  }

  get impliedStartAt(): Date | null {
    const { calculations } = this.meta;
    const startAt = calculations
      ? calculations.shift_implied_time_card_start_at
      : this.impliedTimeCardStartAt;

    return startAt ? toDate(startAt) : null;
  }

  get impliedEndAt(): Date | null {
    const endAt = this.meta.calculations?.shift_implied_time_card_end_at;
    if (endAt) return toDate(endAt);

    return this.impliedStartAt && addHours(this.impliedStartAt, USUAL_SHIFT_HOURS);
  }
}

export class TrackedJobScheduleShift extends lightCopy('driver-shift-tracking', 'job-schedule-shift', [
  'endAt',
]) {}

export class TrackedTimeCard extends lightCopy('driver-shift-tracking', 'time-card', [], {
  status: string,
}) {}

export class TrackedLaborRequirement extends lightCopy('driver-shift-tracking', 'labor-requirement', [
  'startAtEffective',
  'endAtEffective',
  'jobProductionPlan',
]) {
  get timeZoneId(): Maybe<string> {
    return this.jobProductionPlan?.timeZoneId;
  }
}

export class TrackedPlan extends lightCopy('driver-shift-tracking', 'job-production-plan', [
  'status',
  'timeZoneId',
]) {}
