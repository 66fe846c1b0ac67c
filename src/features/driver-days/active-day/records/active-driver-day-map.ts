import { lightCopies, lightCopy } from '@data/records/record';
import { earliest, latest, sortByDate } from '@lib/dates/compare-dates';
import { countedLoads } from '@lib/hauling/tickets';
import { isWorkDone } from '@lib/hauling/work-done';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';

const FOLDER = 'active-driver-day.map';

export class MapDriverDay extends lightCopy(FOLDER, 'trucker-shift-set', ['tenderJobScheduleShifts']) {
  /** The shift with the latest ticket or check-in, among those that are not complete. */
  get activeShift(): MapShift | undefined {
    const begun = this.tenderJobScheduleShifts.filter(
      (shift) => !shift.isComplete && (shift.lastMaterialTransaction ?? shift.readyToWorkAt),
    );

    return sortByDate(
      begun,
      (shift) => shift.lastMaterialTransaction?.transactionAt ?? shift.readyToWorkAt,
    ).at(-1);
  }
}

export class MapShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', [
  'materialTransactions',
  'serviceEvents',
  'timeCards',
  'truckerShiftSet',
  'jobScheduleShift',
  'acceptedBrokerTenderJobScheduleShift',
]) {
  get jobProductionPlan(): MapPlan | null {
    return this.jobScheduleShift?.job?.jobProductionPlan ?? null;
  }

  get jobProductionPlanId(): Maybe<string> {
    return this.jobScheduleShift?.job?.jobProductionPlanId;
  }

  get lastMaterialTransaction(): MapTicket | undefined {
    return countedLoads(this.materialTransactions).at(-1);
  }

  get readyToWorkAt(): Date | undefined {
    return earliest(this.serviceEvents.map(({ occurredAt }) => occurredAt));
  }

  /** A card that has no end yet counts as ending now. */
  get timeCardEndAt(): Date | undefined {
    if (this.timeCards.length === 0) return undefined;

    return latest(this.timeCards.map(({ endAt }) => endAt)) ?? this.use(Clock).now();
  }

  get isComplete(): boolean {
    const { timeCards, jobScheduleShift } = this;

    return isWorkDone({ timeCards, jobScheduleShift }, this.materialTransactions);
  }
}

export class MapPlan extends lightCopy(FOLDER, 'job-production-plan') {}

export class MapTicket extends lightCopy(FOLDER, 'material-transaction', [
  'transactionAt',
  'status',
  'isVoided',
]) {}

export const PlainCopies = lightCopies(FOLDER, {
  'job-schedule-shift': ['expectedMaterialTransactionCount', 'job'],
  job: ['jobProductionPlan'],
  'service-event': ['occurredAt'],
  'time-card': ['endAt'],
});
