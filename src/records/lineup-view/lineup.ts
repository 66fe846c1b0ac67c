import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { belongsTo, dateTime, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { DayPart } from '@lib/dates/day-parts';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { dayPartOfWindow } from '@records/lineups/lineup-window';

export class ViewLineup extends lightCopy(
  'lineup-view-only',
  'lineup',
  ['name', 'customer', 'lineupJobScheduleShifts', 'lineupDispatches'],
  { lineupJobProductionPlans: hasMany('lineup-job-production-plan', { inverse: 'lineup', sync: true }) },
  { is: ['has-lineup-window'] },
) {
  @tracked private accessor chosenTimeLabel: DayPart | undefined;

  get customerCompanyName(): Maybe<string> {
    return this.customer?.companyName;
  }

  @cached get sortedLineupJobProductionPlans(): ViewLineupEntry[] {
    return sortBy(this.lineupJobProductionPlans, 'jobProductionPlanJobName');
  }

  /** Counts the shifts that the dispatches have taken. Some of them may have been cancelled since. */
  get lineupDispatchShiftsLengthTotal(): number {
    return sumBy(this.lineupDispatches, ({ lineupDispatchShifts }) => lineupDispatchShifts.length);
  }

  /** The day or the night to which the window belongs, unless a caller has set the other one. This is never saved. */
  override get timeLabel(): DayPart {
    return this.chosenTimeLabel ?? dayPartOfWindow(this, this.timeZoneId) ?? 'day';
  }

  override set timeLabel(label: DayPart) {
    this.chosenTimeLabel = label;
  }
}

export class ViewLineupEntry extends lightCopy('lineup-view-only', 'lineup-job-production-plan', ['lineup'], {
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'lineupJobProductionPlans' }),
}) {
  get jobProductionPlanJobName() {
    return this.jobProductionPlan?.jobName;
  }
}

export class ViewDispatch extends lightCopy('lineup-view-only', 'lineup-dispatch', [
  'isFulfilled',
  'lineup',
  'lineupDispatchShifts',
]) {}

export class ViewDispatchShift extends lightCopy(
  'lineup-view-only',
  'lineup-dispatch-shift',
  ['lineupDispatch', 'lineupJobScheduleShift'],
  { cancelledAt: dateTime },
) {}
