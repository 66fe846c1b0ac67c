import { belongsTo, boolean, dateTime, json, list, string } from '@core/store/fields';
import { record } from '@data/records/record';

/**
 * Saving one asks the server to create invoices for an organization's approved time cards. With `timeCardIds`, it bills only
 * those cards.
 */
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
  /** Whether the generation is queued or running. While it is queued, `isRunning` is false. */
  get isProcessing(): boolean {
    return Boolean(this.isRunning) || this.status === 'Processing';
  }

  get statusColor(): 'green' | 'orange' | 'blue' {
    if (this.status === 'successful') return 'green';

    return this.status === 'failed' ? 'orange' : 'blue';
  }
}
