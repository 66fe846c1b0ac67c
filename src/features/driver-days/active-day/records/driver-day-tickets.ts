import { lightCopies, lightCopy } from '@data/records/record';
import { isInvalidatedStatus, tonsOf } from '@lib/hauling/tickets';

const FOLDER = 'driver-day.active';

export class DayTicket extends lightCopy(FOLDER, 'material-transaction', [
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
]) {
  get isInvalidated(): boolean {
    return isInvalidatedStatus(this.status);
  }

  /** Whether the driver has to correct and submit the ticket before anybody else can work on it. */
  get needsCorrecting(): boolean {
    return this.status === 'rejected' || this.status === 'editing';
  }

  get tons(): number {
    return tonsOf(this.materialUnitOfMeasureQuantities);
  }
}

export class TicketDiversion extends lightCopy(FOLDER, 'material-transaction-diversion', [
  'divertedTons',
  'materialTransaction',
  'newJobSite',
]) {}

export const PlainCopies = lightCopies(FOLDER, {
  'material-unit-of-measure-quantity': ['unitOfMeasure', 'quantity'],
  'tender-job-schedule-shift': ['startAt', 'materialTransactions'],
  trip: ['origin', 'destination', 'tenderJobScheduleShift'],
  'job-site': ['name', 'addressFormatted', 'addressLatitude', 'addressLongitude'],
  'material-site': ['name'],
  'parking-site': ['name'],
  'material-type': ['displayName'],
  'unit-of-measure': ['name'],
});
