import { lightCopy } from '@data/records/record';
import { formatDay } from '@lib/dates/format-in-zone';

export class Cancellation extends lightCopy('cancellations-report', 'job-production-plan-status-change', [
  'status',
  'comment',
  'changedAt',
  'changedBy',
  'jobProductionPlanCancellationReasonType',
  'jobProductionPlan',
]) {}

export class CancelledPlan extends lightCopy('cancellations-report', 'job-production-plan', [
  'startOn',
  'startAt',
  'timeZoneId',
  'jobName',
  'planner',
  'project',
]) {
  get month(): string {
    return formatDay(this.startOn, 'MMMM');
  }
}

export class CancellationReason extends lightCopy(
  'cancellations-report',
  'job-production-plan-cancellation-reason-type',
  ['name'],
) {}

export class CancellationProject extends lightCopy('cancellations-report', 'project', ['name']) {}

export class CancellationUser extends lightCopy('cancellations-report', 'user', ['name']) {}
