import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { type DayPart, TIMES } from '@lib/dates/day-parts';
import type { Zone } from '@lib/dates/zone';
import { compact } from '@lib/values/presence';
import { dayPartOfWindow } from '@records/lineups/lineup-window';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** A lineup in the list beside the plans. */
export class ListedLineup extends lightCopy('job-production-plan.lineup-list', 'lineup', [
  'name',
  'startAtMin',
  'startAtMax',
  'customer',
  'lineupJobProductionPlans',
]) {
  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get date(): Day | undefined {
    return this.startAtMin ? dayOf(this.startAtMin, this.timeZoneId) : undefined;
  }

  get timeLabel(): DayPart | undefined {
    return dayPartOfWindow(this, this.timeZoneId);
  }

  get time() {
    return TIMES.find(({ label }) => label === this.timeLabel);
  }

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
