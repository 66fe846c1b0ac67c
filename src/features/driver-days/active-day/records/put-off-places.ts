import { belongsTo, hasMany, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { VersionChange } from '@features/plans/activity/version-change';
import { earliest } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import { toDate } from '@lib/dates/instant';

const FOLDER = 'put-off-places';
const INCLUDED = { sync: true } as const;

export class PutOffPlace extends lightCopy(FOLDER, 'labor-requirement', ['startAtEffective', 'timeZoneId'], {
  jobProductionPlan: belongsTo('job-production-plan', INCLUDED),
}) {}

export class PutOffPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['jobName', 'jobNumber', 'status', 'startOn'],
  {
    jobProductionPlanStatusChanges: hasMany('job-production-plan-status-change', INCLUDED),
    meta: meta<{ version_changes: readonly VersionChange[] }>(),
  },
) {
  /** Whether the job was moved away from that day after its crew could see it there. */
  hasLeft(day: Day): boolean {
    const approvals = this.jobProductionPlanStatusChanges.filter(({ status }) => status === 'approved');
    const approvedAt = earliest(approvals.map(({ changedAt }) => changedAt));
    if (!approvedAt || this.startOn === day) return false;

    return (this.meta.version_changes ?? []).some(
      ({ at, changes }) => at && toDate(at) > approvedAt && changes?.start_on?.[0] === day,
    );
  }
}

export class PutOffPlanApproval extends lightCopy(FOLDER, 'job-production-plan-status-change', [
  'status',
  'changedAt',
]) {}
