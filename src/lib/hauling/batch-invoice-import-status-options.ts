import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';

const NEXT_STATUSES = {
  processing: ['skipping', 'failed'],
  failing: ['skipping', 'processing'],
  skipping: ['processing'],
} as const;

/** Returns the statuses that a user can give to an invoice's import. */
export function batchInvoiceImportStatusOptions(
  status: Maybe<string>,
): readonly ('skipping' | 'failed' | 'processing')[] {
  return lookUp(NEXT_STATUSES, status) ?? [];
}
