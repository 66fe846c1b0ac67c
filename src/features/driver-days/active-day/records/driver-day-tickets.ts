import { lightCopy } from '@data/records/record';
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

  /** The ticket goes no further until its driver submits it. */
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

export class TicketQuantity extends lightCopy(FOLDER, 'material-unit-of-measure-quantity', [
  'unitOfMeasure',
  'quantity',
]) {}

export class TicketShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', ['startAt']) {}

export class TicketTrip extends lightCopy(FOLDER, 'trip', ['origin', 'destination']) {}

export class TicketJobSite extends lightCopy(FOLDER, 'job-site', ['name']) {}

export class TicketMaterialSite extends lightCopy(FOLDER, 'material-site', ['name']) {}

export class TicketParkingSite extends lightCopy(FOLDER, 'parking-site', ['name']) {}

export class TicketMaterialType extends lightCopy(FOLDER, 'material-type', ['displayName']) {}

export class TicketUnit extends lightCopy(FOLDER, 'unit-of-measure', ['name']) {}
