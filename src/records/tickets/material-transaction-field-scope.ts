import { hasMany, string, dateTime, json } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';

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
}) {
  get formattedTransactionAt(): Day | undefined {
    return this.transactionAt ? dayOf(this.transactionAt, readersZone(this.use(Clock))) : undefined;
  }

  get sourceNotesFieldData() {
    return this.sourceNotes?.field_data;
  }

  get matcherIsValid() {
    return this.meta.valid;
  }

  /** Reads `audo_match`, since the server misspells its key. */
  get matcherIsAutoMatch() {
    return this.meta.audo_match;
  }

  get matcherIsNotOVAN() {
    return this.meta.not_ovan;
  }

  get matcherJobDateTransactions() {
    return this.meta.job_date_transactions;
  }

  get matcherWarnings() {
    return this.meta.warnings;
  }

  get matcherMatches() {
    return this.meta.matches;
  }
}
