import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { isInvalidatedStatus, tonsOf } from '@lib/hauling/tickets';

const FOLDER = 'driver-day.active';

export class DayTicket extends lightCopy(
  FOLDER,
  'material-transaction',
  [
    'status',
    'isVoided',
    'ticketNumber',
    'transactionAt',
    'timeZoneId',
    'tenderJobScheduleShift',
    'trip',
    'diversion',
    'materialType',
    'materialUnitOfMeasureQuantities',
  ],
  { source: belongsTo('material-transaction-source', { polymorphic: true, sync: true }) },
) {
  get isInvalidated(): boolean {
    return isInvalidatedStatus(this.status);
  }

  /** Whether the ticket was sent back, or was never submitted. Until it is submitted, nobody else can work on it. */
  get needsCorrecting(): boolean {
    return this.status === 'rejected' || this.status === 'editing';
  }

  /** Whether the plant has sent the ticket. Otherwise the driver or the office has entered it. */
  get isFromPlant(): boolean {
    return Boolean(this.sourceModelName) && this.sourceModelName !== 'user';
  }

  /**
   * Whether the driver should correct and submit the ticket. Not if it came from the plant: its weight is the scale's, and it was
   * probably rejected because the load went back.
   */
  get waitsForDriver(): boolean {
    return this.needsCorrecting && !this.isFromPlant;
  }

  get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }
}

export class TicketDiversion extends lightCopy(FOLDER, 'material-transaction-diversion', [
  'divertedTons',
  'driverInstructions',
  'newDeliveryDate',
  'materialTransaction',
  'newJobSite',
]) {}

const IS_SOURCE = { is: ['material-transaction-source'] } as const;

export class DayRawTicket extends lightCopy(FOLDER, 'raw-material-transaction', [], {}, IS_SOURCE) {}

export class DayReportDispatch extends lightCopy(FOLDER, 'ticket-report-dispatch', [], {}, IS_SOURCE) {}

export class DayTicketAuthor extends lightCopy(FOLDER, 'user', [], {}, IS_SOURCE) {}

export const PlainCopies = lightCopies(FOLDER, {
  'material-unit-of-measure-quantity': ['unitOfMeasure', 'quantity'],
  'tender-job-schedule-shift': ['startAt', 'timeZoneId', 'materialTransactions', 'truckerShiftSet'],
  'trucker-shift-set': ['timeSheet', 'trucker'],
  trucker: ['isExpectingTruckerShiftSetTimeSheets'],
  trip: ['origin', 'destination', 'tenderJobScheduleShift'],
  'job-site': ['name', 'addressFormatted', 'addressLatitude', 'addressLongitude'],
  'material-site': ['name'],
  'parking-site': ['name'],
  'material-type': ['displayName'],
  'unit-of-measure': ['name'],
});
