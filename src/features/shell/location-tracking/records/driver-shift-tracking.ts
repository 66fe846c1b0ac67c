import { hasMany, meta, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { impliedEndAt, impliedStartAt, type ImpliedTimes } from '@records/shifts/implied-times';

export class TrackedShift extends lightCopy(
  'driver-shift-tracking',
  'tender-job-schedule-shift',
  ['startAt', 'impliedTimeCardStartAt', 'timeZoneId', 'jobScheduleShift'],
  { timeCards: hasMany('time-card'), meta: meta<{ calculations: ImpliedTimes }>() },
) {
  get endAt(): Date | null {
    return this.jobScheduleShift?.endAt ?? null;
  }

  get impliedStartAt(): Date | null {
    return impliedStartAt(this.withCalculations);
  }

  get impliedEndAt(): Date | null {
    return impliedEndAt(this.withCalculations);
  }

  private get withCalculations() {
    return { impliedTimeCardStartAt: this.impliedTimeCardStartAt, meta: this.meta.calculations ?? {} };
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
