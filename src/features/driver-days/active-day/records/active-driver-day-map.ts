import { lightCopy } from '@data/records/record';
import { earliest, sortByDate } from '@lib/dates/compare-dates';
import { isPresent, type Maybe } from '@lib/values/presence';

const FOLDER = 'active-driver-day.map';

export class MapDriverDay extends lightCopy(FOLDER, 'trucker-shift-set', ['tenderJobScheduleShifts']) {
  /** Of the shifts that are not complete, the one on which something happened last. */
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
  get jobProductionPlanId(): Maybe<string> {
    return this.jobScheduleShift?.job?.jobProductionPlanId;
  }

  get lastMaterialTransaction(): MapTicket | undefined {
    return this.materialTransactions.at(-1);
  }

  get readyToWorkAt(): Date | undefined {
    return earliest(this.serviceEvents.map(({ occurredAt }) => occurredAt));
  }

  /** Any time card ends a shift, also one without an end. Unlike on the shift's card, so does expecting 0 tickets. */
  get isComplete(): boolean {
    const expected = this.jobScheduleShift?.expectedMaterialTransactionCount;

    return this.timeCards.length > 0 || (isPresent(expected) && this.materialTransactions.length >= expected);
  }
}

export class MapPlannedShift extends lightCopy(FOLDER, 'job-schedule-shift', [
  'expectedMaterialTransactionCount',
  'job',
]) {}

export class MapJob extends lightCopy(FOLDER, 'job', ['jobProductionPlan']) {}

export class MapPlan extends lightCopy(FOLDER, 'job-production-plan') {}

export class MapTicket extends lightCopy(FOLDER, 'material-transaction', ['transactionAt']) {}

export class MapServiceEvent extends lightCopy(FOLDER, 'service-event', ['occurredAt']) {}

export class MapTimeCard extends lightCopy(FOLDER, 'time-card', ['endAt']) {}
