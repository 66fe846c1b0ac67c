import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import type { Store } from '@data/store/store';
import type { Party } from '@features/invoicing/lists/invoicing-party';
import { sortBy } from '@lib/lists/sort-by';

export type Batch = RecordOf<'organization-invoices-batch'>;

export const BATCH_FORMATTER = 'OrganizationInvoicesBatchFormatter';

/**
 * Keeps batches that were saved but could not be marked as processed. So a second try goes on with them, and makes no second batch.
 */
export class UnprocessedBatches extends Service {
  readonly byInvoice = new Map<string, Batch>();
}

export function* createBatch(
  store: Store,
  party: Party,
  invoices: readonly RecordOf<'invoice'>[],
): Flow<Batch> {
  const batch = store.create('organization-invoices-batch', {
    organizationModelName: party.type,
    organizationId: party.id,
    invoices,
  });

  yield* saveValues(batch, {});
  return batch;
}

export function markProcessed(store: Store, organizationInvoicesBatch: Batch, comment: string | null) {
  return saveValues(store.create('organization-invoices-batch-processes'), {
    organizationInvoicesBatch,
    comment,
  });
}

/** Loads the organization's own formatters, then those of its library. */
export function* loadBatchFormatters(
  queryAll: QueryAll,
  party: Party,
): Flow<RecordOf<'organization-formatter'>[]> {
  const formatters = yield* queryAll.perform('organization-formatter', {
    filter: { organization: party.reference, 'formatter-type': BATCH_FORMATTER },
  });

  return sortBy(
    formatters.filter(({ canMakeFiles }) => canMakeFiles),
    ({ isLibrary }) => isLibrary === true,
  );
}

export const FILE_INCLUDES = [
  'organization-invoices-batch-files',
  'organization-invoices-batch-files.created-by',
  'organization-invoices-batch-files.organization-formatter',
];
