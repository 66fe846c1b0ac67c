import { hasMany, string, dateTime, json } from '@core/store/fields';
import { record } from '@data/records/record';

/** The values that a ticket on some shifts may have. Find it by the ticket's id, or create it for a shift. */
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
