import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { earliest, latest } from '@lib/dates/compare-dates';
import { isCountedTicket } from '@lib/hauling/tickets';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { constructCyclesFromMovementFragments, type Cycle } from '../construct-cycles';

const FOLDER = 'driver-movement-report';

export class ReportPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['project', 'tenderJobScheduleShifts', 'jobProductionPlanMaterialSites', 'jobProductionPlanMaterialTypes'],
  { driverMovementObservation: belongsTo('driver-movement-observation', { sync: true }) },
) {
  get materialTransactions(): ReportTicket[] {
    return sortBy(
      this.tenderJobScheduleShifts.flatMap((shift) => shift.materialTransactions),
      'transactionAt',
    );
  }

  get cyclesAndMovementFragments(): Cycle[] {
    return constructCyclesFromMovementFragments(
      this,
      this.materialTransactions,
      this.driverMovementObservation,
    );
  }
}

export class ReportObservation extends lightCopy(
  FOLDER,
  'driver-movement-observation',
  ['segmentMovementFragments'],
  {
    plan: belongsTo('job-production-plan', { inverse: 'driverMovementObservation', sync: true }),
  },
) {}

export class ReportShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', [
  'acceptedTrucker',
  'sellerOperationsContact',
  'timeCards',
  'trips',
]) {
  get timeCardStartAt(): Date | undefined {
    return this.orNow(earliest(this.timeCards.map(({ startAt }) => startAt)));
  }

  get timeCardEndAt(): Date | undefined {
    return this.orNow(latest(this.timeCards.map(endAtDateOf)));
  }

  /** The shift's tickets that count as loads, sorted by time. */
  get materialTransactions(): ReportTicket[] {
    const tickets = this.trips.flatMap((trip) => trip.materialTransactions);

    return sortBy(tickets.filter(isCountedTicket), 'transactionAt');
  }

  /** Returns now if a time card has no end yet, because it is still running. */
  private orNow(time: Maybe<Date>): Date | undefined {
    return this.timeCards.length > 0 ? (time ?? this.use(Clock).now()) : undefined;
  }
}

export class ReportTicket extends lightCopy(FOLDER, 'material-transaction', [
  'ticketNumber',
  'transactionAt',
  'isVoided',
  'status',
  'materialType',
  'trip',
]) {}

export class ReportTimeCard extends lightCopy(FOLDER, 'time-card', ['startAt', 'endAt']) {}

export class ReportJobSite extends lightCopy(FOLDER, 'job-site', ['name']) {}

export class ReportMaterialSite extends lightCopy(FOLDER, 'material-site', ['name']) {}

export class ReportTrucker extends lightCopy(FOLDER, 'trucker', ['companyName']) {}

export class ReportUser extends lightCopy(FOLDER, 'user', ['name']) {}

export const PlainCopies = lightCopies(FOLDER, {
  trip: ['origin', 'destination', 'tenderJobScheduleShift', 'materialTransactions'],
  'job-production-plan-material-site': ['calculatedTravelMinutes', 'materialSite'],
  'job-production-plan-material-type': ['materialType'],
  'parking-site': ['name'],
  'material-type': ['displayName'],
  project: ['name', 'number'],
  customer: ['broker'],
  broker: [],
});
