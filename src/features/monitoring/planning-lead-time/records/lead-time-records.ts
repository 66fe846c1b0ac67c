import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { latest } from '@lib/dates/compare-dates';
import { hoursBetween } from '@lib/dates/instant';
import { mean, sumBy } from '@lib/numbers/statistics';
import { compact, type Maybe } from '@lib/values/presence';

const FOLDER = 'planning-lead-time';

export class LeadTimePlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['status', 'jobName', 'createdAt', 'startAt', 'jobSiteStartAt', 'timeZoneId', 'goalQuantity'],
  {
    createdBy: belongsTo('user', { sync: true }),
    customer: belongsTo('customer', { sync: true }),
    template: belongsTo('job-production-plan', { sync: true }),
    planner: belongsTo('user', { sync: true }),
    jobProductionPlanStatusChanges: hasMany('job-production-plan-status-change', { sync: true }),
    jobProductionPlanSegments: hasMany('job-production-plan-segment', { sync: true }),
    jobScheduleShifts: hasMany('job-schedule-shift', { sync: true }),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', { sync: true }),
  },
) {
  get startAtEffective(): Maybe<Date> {
    return this.startAt ?? this.jobSiteStartAt;
  }

  get quantity(): Maybe<number> {
    const parts =
      this.jobProductionPlanSegments.length > 0
        ? this.jobProductionPlanSegments
        : this.jobProductionPlanMaterialTypes;

    return parts.length > 0 ? sumBy<{ quantity: Maybe<number> }>(parts, 'quantity') : this.goalQuantity;
  }

  /** The time of the last submission. A plan may have been sent back and submitted again. */
  get submittedAt(): Date | undefined {
    return this.lastChangeTo('submitted');
  }

  get approvedAt(): Date | undefined {
    return this.lastChangeTo('approved');
  }

  @cached get dispatchedAt(): Date | null {
    const times = this.jobScheduleShifts.flatMap(({ cancelledAt, dispatchedAt }) =>
      cancelledAt || !dispatchedAt ? [] : Number(dispatchedAt),
    );
    const average = mean(times);

    return average === null ? null : new Date(average);
  }

  hoursFrom(at: Maybe<Date>): number | null {
    return at && this.startAtEffective ? hoursBetween(at, this.startAtEffective) : null;
  }

  private lastChangeTo(status: string): Date | undefined {
    const changes = this.jobProductionPlanStatusChanges.filter((change) => change.status === status);

    return latest(compact(changes.map(({ changedAt }) => changedAt)));
  }
}

export class LeadTimeStatusChange extends lightCopy(
  FOLDER,
  'job-production-plan-status-change',
  ['status', 'changedAt'],
  { changedBy: belongsTo('user') },
) {}

export class LeadTimeSegment extends lightCopy(FOLDER, 'job-production-plan-segment', ['quantity']) {}

export class LeadTimeMaterial extends lightCopy(FOLDER, 'job-production-plan-material-type', ['quantity']) {}

export class LeadTimeShift extends lightCopy(FOLDER, 'job-schedule-shift', ['cancelledAt', 'startAt'], {
  lineupJobScheduleShift: belongsTo('lineup-job-schedule-shift', { sync: true }),
}) {
  get dispatchedAt(): Maybe<Date> {
    return this.lineupJobScheduleShift?.lineupDispatchShift?.createdAt;
  }

  get dispatchedBy(): Maybe<LeadTimeUser> {
    return this.lineupJobScheduleShift?.lineupDispatchShift?.lineupDispatch?.createdBy;
  }
}

export class LeadTimeLineupShift extends lightCopy(FOLDER, 'lineup-job-schedule-shift', [], {
  lineupDispatchShift: belongsTo('lineup-dispatch-shift', { sync: true }),
}) {}

export class LeadTimeDispatchShift extends lightCopy(FOLDER, 'lineup-dispatch-shift', ['createdAt'], {
  lineupDispatch: belongsTo('lineup-dispatch', { sync: true }),
}) {}

export class LeadTimeDispatch extends lightCopy(FOLDER, 'lineup-dispatch', [], {
  createdBy: belongsTo('user', { sync: true }),
}) {}

export class LeadTimeCustomer extends lightCopy(FOLDER, 'customer', ['companyName'], {
  broker: belongsTo('broker', { sync: true }),
}) {}

export class LeadTimeBranch extends lightCopy(FOLDER, 'broker') {}

export class LeadTimeUser extends lightCopy(FOLDER, 'user', ['name']) {}
