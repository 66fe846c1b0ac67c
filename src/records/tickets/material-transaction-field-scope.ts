import { hasMany, string, dateTime, json } from '@core/store/fields';
import { record } from '@data/records/record';

/**
 * The options for the fields of a ticket, such as its materials and sites. Find it by a ticket's id, or create one for a shift.
 */
export class MaterialTransactionFieldScope extends record('material-transaction-field-scope', {
  ticketNumber: string,
  transactionAt: dateTime,
  sourceNotes: json<{ field_data?: unknown }>(),

  tenderJobScheduleShifts: hasMany('tender-job-schedule-shift'),
  origins: hasMany('site'),
  destinations: hasMany('site'),
  materialTypes: hasMany('material-type'),
  unitOfMeasures: hasMany('unit-of-measure'),
  materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity'),
}) {}
