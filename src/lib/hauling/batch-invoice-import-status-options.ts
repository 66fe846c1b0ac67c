import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';

const NEXT_STATUSES = {
  processing: ['skipping', 'failed'],
  failing: ['skipping', 'processing'],
  skipping: ['processing'],
} as const;

/** The statuses to which an invoice's import may be moved. */
export function batchInvoiceImportStatusOptions(
  status: Maybe<string>,
): readonly ('skipping' | 'failed' | 'processing')[] {
  return lookUp(NEXT_STATUSES, status) ?? [];
}
