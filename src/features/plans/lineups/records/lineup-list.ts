import { lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { type DayPart, dayPartOf, TIMES } from '@lib/dates/day-parts';
import { compact, type Maybe } from '@lib/values/presence';
import { lineupZone } from '@records/lineups/lineup-window';

/** A customer's plans of one day and one window, as listed beside the plans. */
export class ListedLineup extends lightCopy('job-production-plan.lineup-list', 'lineup', [
  'name',
  'startAtMin',
  'startAtMax',
  'customer',
  'lineupJobProductionPlans',
]) {
  get timeZoneId(): Maybe<string> {
    return lineupZone(this.customer);
  }

  get date(): Day | undefined {
    return this.startAtMin && this.timeZoneId ? dayOf(this.startAtMin, this.timeZoneId) : undefined;
  }

  get timeLabel(): DayPart | undefined {
    return this.startAtMin && this.timeZoneId ? dayPartOf(this.startAtMin, this.timeZoneId) : undefined;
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

export class ListedLineupRow extends lightCopy(
  'job-production-plan.lineup-list',
  'lineup-job-production-plan',
  ['isDeletable', 'lineup', 'jobProductionPlan'],
) {}

export class ListedLineupPlan extends lightCopy('job-production-plan.lineup-list', 'job-production-plan', [
  'lineupJobProductionPlans',
]) {}

export class ListedLineupCustomer extends lightCopy('job-production-plan.lineup-list', 'customer', [
  'defaultTimeZoneId',
  'broker',
]) {}

export class ListedLineupBroker extends lightCopy('job-production-plan.lineup-list', 'broker') {}
