import { lightCopies, lightCopy } from '@data/records/record';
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

export const PlainCopies = lightCopies('cancellations-report', {
  'job-production-plan-cancellation-reason-type': ['name'],
  project: ['name'],
  user: ['name'],
});
