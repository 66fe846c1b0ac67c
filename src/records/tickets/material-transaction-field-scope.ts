import { hasMany, string, dateTime, json } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';

/** What a ticket on certain shifts may carry. It is found by the ticket's id, or created for a shift. */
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
    return this.transactionAt ? dayOf(this.transactionAt, this.use(Clock).timeZoneId) : undefined;
  }

  get sourceNotesFieldData() {
    return this.sourceNotes?.field_data;
  }

  get matcherIsValid() {
    return this.meta.valid;
  }

  /** The key is misspelt on the server. */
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
