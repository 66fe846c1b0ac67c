import { belongsTo, boolean, dateTime, json, list, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to invoice an organization's approved time cards, or only those named. */
export class InvoiceGeneration extends record('invoice-generation', {
  timeCardIds: json<readonly (string | number)[]>(),
  note: string,
  organization: belongsTo('organization', { polymorphic: true }),

  status: string({ readOnly: true }),
  isRunning: boolean({ readOnly: true }),
  completedAt: dateTime({ readOnly: true }),
  generationResults: json({ readOnly: true }),
  generationErrors: list<string>({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
}) {
  /** Also while it waits for its turn, when `isRunning` is still false. */
  get isProcessing(): boolean {
    return Boolean(this.isRunning) || this.status === 'Processing';
  }

  get statusColor(): 'green' | 'orange' | 'blue' {
    if (this.status === 'successful') return 'green';

    return this.status === 'failed' ? 'orange' : 'blue';
  }
}
