import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { isBefore } from '@lib/dates/compare-dates';
import { sumBy } from '@lib/numbers/statistics';
import { Clock } from '@platform/clock/clock';
import type { DetectedIncident } from '@records/incidents/production-incident-detector';

const SUMMARY_PLAN = belongsTo('job-production-plan.show.summary.job-production-plan', { sync: true });

/** Save one to let the server look for gaps in a plan's production. */
export class ListedIncidentDetector extends lightCopy(
  'job-production-plan-list',
  'production-incident-detector',
  ['incidents'],
  { jobProductionPlan: SUMMARY_PLAN },
) {
  get endedIncidents(): DetectedIncident[] {
    const now = this.use(Clock).now();

    return this.incidents.filter(({ end_at: endAt }) => endAt && isBefore(endAt, now));
  }

  /** The minutes of the ended incidents as a fraction of the planned production minutes. */
  get impactOnPlannedDuration(): number | undefined {
    const plannedMinutes = this.jobProductionPlan?.rundown?.totalProductionMinutes;

    return plannedMinutes ? sumBy(this.endedIncidents, 'impact_minutes') / plannedMinutes : undefined;
  }
}

export class ListedProductionIncident extends lightCopy(
  'job-production-plan-list',
  'production-incident',
  ['startAt', 'endAt', 'netImpactMinutes', 'description'],
  { jobProductionPlan: SUMMARY_PLAN },
) {}
