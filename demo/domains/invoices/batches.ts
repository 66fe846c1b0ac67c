import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { statusActions } from '@demo/engine/status-actions';
import { uniq } from '@lib/lists/uniq';
import { BATCHABLE_STATUSES } from '@records/invoices/invoice';

const ENTRIES = 'organization-invoices-batch-invoices';

/** The attribute of an invoice that holds its batch status for this type of organization. */
export const batchingKeyOf = (type: string) => `${type.replace(/s$/, '')}-batching-status`;

export function setEntryStatus(entry: Row, status: string): void {
  const key = batchingKeyOf(entry.one('organization-invoices-batch.organization')?.type ?? 'brokers');

  entry.set({ status, 'batch-status': status });
  entry.one('invoice')?.set({ [key]: status === 'skipping' ? entry.get('_earlier-status') : status });
}

export function addEntries(batch: Row): void {
  const key = batchingKeyOf(batch.one('organization')?.type ?? 'brokers');

  for (const invoice of batch.many('invoices')) {
    const entry = batch.db.add(ENTRIES, {
      'organization-invoices-batch': batch,
      invoice,
      'invoice-amount': invoice.number('total-amount'),
      'batch-invoice-revision': 1,
      '_earlier-status': invoice.text(key),
    });
    setEntryStatus(entry, 'processing');
  }
}

export function processBatch(batch: Row): void {
  for (const entry of batch.many(ENTRIES))
    if (entry.text('status') === 'processing') setEntryStatus(entry, 'processed');
}

const createdOn = (batch: Row) => batch.db.calendar.dayOf(batch.text('created-at'));

export const batches = resource('organization-invoices-batches', {
  required: ['organization', 'invoices'],
  filters: {
    processed: (batch, { isTrue }) => (batch.text('status') === 'processed') === isTrue,
    'created-at': (batch, { text }) => createdOn(batch) === text,
    'created-at-min': (batch, { text }) => createdOn(batch) >= text,
    'created-at-max': (batch, { text }) => createdOn(batch) <= text,
  },
  computed: {
    'invoice-types': (batch) =>
      uniq(
        batch
          .many('invoices')
          .map((invoice) => (invoice.is('broker-invoices') ? 'BrokerInvoice' : 'TruckerInvoice')),
      ),
  },
  onCreate(batch) {
    const key = batchingKeyOf(batch.one('organization')?.type ?? 'brokers');
    const taken = batch
      .many('invoices')
      .find((invoice) => !BATCHABLE_STATUSES.some((status) => status === invoice.text(key)));
    if (taken) throw invalid(`Invoice #${taken.id} is in a batch already.`);

    addEntries(batch);
  },
});

export const batchActions = statusActions({
  subject: 'organization-invoices-batch',
  history: 'organization-invoices-batch-status-changes',
  actions: {
    'organization-invoices-batch-processes': {
      from: ['not_processed'],
      to: 'processed',
      effect: processBatch,
    },
  },
});

const effect = (entry: Row) => setEntryStatus(entry, entry.text('status'));

export const entryActions = statusActions({
  subject: 'organization-invoices-batch-invoice',
  history: 'organization-invoices-batch-invoice-status-changes',
  actions: {
    'organization-invoices-batch-invoice-failures': { from: ['processing'], to: 'failed', effect },
    'organization-invoices-batch-invoice-unbatchings': {
      from: ['processing', 'failing'],
      to: 'skipping',
      effect,
    },
    'organization-invoices-batch-invoice-batchings': {
      from: ['skipping', 'failing'],
      to: 'processing',
      effect,
    },
  },
});

/** The entries that go into a batch's file, with the amounts of the day on which they were batched, or with the present ones. */
export function entriesInFile(file: Row): Row[] {
  const entries = file
    .many(`organization-invoices-batch.${ENTRIES}`)
    .filter((entry) => entry.text('status') !== 'skipping');

  if (file.flag('refresh-invoice-revisions'))
    for (const entry of entries)
      entry.set({ 'invoice-amount': entry.one('invoice')?.number('total-amount') });

  return entries;
}

export const batchFileExports = [
  'organization-invoices-batch-file-exports',
  'brontal-tk-batch-file-exports',
].map((type) =>
  resource(type, {
    required: ['organization-invoices-batch-file'],
    onCreate(sending) {
      const entries = sending.many('organization-invoices-batch-file').flatMap(entriesInFile);
      const invoices = entries.flatMap((entry) => entry.many('invoice'));

      sending.set({
        'export-errors': invoices
          .filter((invoice) => invoice.text('status') === 'voided')
          .map(({ id }) => [id, `Invoice #${id}`, 'is voided']),
        'export-results': [[String(invoices.length), invoices.length === 1 ? 'invoice' : 'invoices']],
      });
    },
  }),
);
