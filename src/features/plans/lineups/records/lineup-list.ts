import { lightCopies, lightCopy } from '@data/records/record';
import { compact } from '@lib/values/presence';

/** A lineup in the list beside the plans. */
export class ListedLineup extends lightCopy(
  'job-production-plan.lineup-list',
  'lineup',
  ['name', 'customer', 'lineupJobProductionPlans'],
  {},
  { is: ['has-lineup-window'] },
) {
  get lineupJobProductionPlanPlanIds(): string[] {
    return compact(this.lineupJobProductionPlans.map((row) => row.jobProductionPlanId));
  }

  get nonDeletableLineupJobProductionPlanPlanIds(): string[] {
    return compact(
      this.lineupJobProductionPlans
        .filter((row) => row.isDeletable === false)
        .map((row) => row.jobProductionPlanId),
    );
  }
}

export class ListedLineupBroker extends lightCopy('job-production-plan.lineup-list', 'broker') {}

export const PlainCopies = lightCopies('job-production-plan.lineup-list', {
  'lineup-job-production-plan': ['isDeletable', 'lineup', 'jobProductionPlan'],
  'job-production-plan': ['lineupJobProductionPlans'],
  customer: ['defaultTimeZoneId', 'broker'],
});
