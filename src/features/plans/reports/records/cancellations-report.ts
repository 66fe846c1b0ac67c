import { view } from '@data/records/record';
import { formatDay } from '@lib/dates/format-in-zone';

export class Cancellation extends view('cancellations-report', 'job-production-plan-status-change', [
  'status',
  'comment',
  'changedAt',
  'changedBy',
  'jobProductionPlanCancellationReasonType',
  'jobProductionPlan',
]) {}

export class CancelledPlan extends view('cancellations-report', 'job-production-plan', [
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

export class CancellationReason extends view(
  'cancellations-report',
  'job-production-plan-cancellation-reason-type',
  ['name'],
) {}

export class CancellationProject extends view('cancellations-report', 'project', ['name']) {}

export class CancellationUser extends view('cancellations-report', 'user', ['name']) {}
