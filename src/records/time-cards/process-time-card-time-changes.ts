import { boolean, json } from '@core/store/fields';
import { record } from '@data/records/record';

type Result = readonly [isSuccessful: boolean, ...details: unknown[]];

/** Saving one asks the server to apply time changes to their time cards and invoices. */
export class ProcessTimeCardTimeChanges extends record('process-time-card-time-changes', {
  timeCardTimeChangeIds: json<readonly string[]>(),
  invoiceIds: json<readonly string[]>(),
  deleteUnprocessed: boolean({ default: false }),
  results: json<readonly Result[]>({ readOnly: true }),
  messages: json({ readOnly: true }),
}) {
  /** Undefined until the server has responded. */
  get isSuccessful(): boolean | undefined {
    return this.results?.every(([isSuccessful]) => isSuccessful);
  }
}
