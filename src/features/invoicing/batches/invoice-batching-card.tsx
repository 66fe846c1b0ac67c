import { refusal } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useQueryAll } from '@data/loading/use-query-all';
import { asShown } from '@data/persistence/recheck';
import { Store } from '@data/store/store';
import { expectAmounts } from '@features/invoicing/lists/amounts-as-shown';
import { accountingOf, type Party } from '@features/invoicing/lists/invoicing-party';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { sortByDescending } from '@lib/lists/sort-by';
import { compact } from '@lib/values/presence';
import { organizationName } from '@records/organizations/organization-name';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { followUp } from '@ui/forms/follow-up';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { createBatch, markProcessed, UnprocessedBatches } from './batch-actions';
import { EntryStatusButtons } from './entry-status-buttons';

const ENTRY_INCLUDES = [
  'organization-invoices-batch.organization',
  'organization-invoices-batch.organization-invoices-batch-status-changes',
  'organization-invoices-batch.organization-invoices-batch-status-changes.changed-by',
  'organization-invoices-batch-invoice-status-changes',
  'organization-invoices-batch-invoice-status-changes.changed-by',
];

/** Shows whether an organization's accounting has the invoice, and in which batches. Also shows the other side's status. */
export const InvoiceBatchingCard = observer(function InvoiceBatchingCard({
  invoice,
  party,
}: {
  invoice: RecordOf<'invoice'>;
  party: Party;
}) {
  const store = useService(Store);
  const [isMarking, setMarking] = useState(false);
  const unprocessed = useService(UnprocessedBatches);
  const status = invoice.batchStatusFor(party.type);
  const isProcessable = () =>
    invoice.isBatchableFor(party.type) && invoice.batchStatusFor(party.type) !== 'failed';

  const entries = useQueryAll('organization-invoices-batch-invoice', {
    filter: { invoice: invoice.id },
    include: ENTRY_INCLUDES,
  });

  function* onBatchStatusUpdate(): Flow {
    yield* invoice.reload({ meta: { invoice: 'default_organization_invoices_batch_status' } });
    entries.retry();
  }

  function* markInvoiceAsProcessed({ comment }: { comment: string | null }): Flow {
    const shown = asShown([invoice], ({ totalAmount }) => totalAmount);
    const wasVoided = invoice.status === 'voided';
    yield* invoice.reload();
    expectAmounts(shown, [invoice]);
    if (invoice.status === 'voided' && !wasVoided) throw refusal('This invoice has been voided meanwhile.');

    const key = `${party.reference}|${invoice.id}`;
    const unprocessedBatch = unprocessed.byInvoice.get(key);

    // Somebody may have processed the batch on its own page.
    if (unprocessedBatch) yield* unprocessedBatch.reload();
    if (unprocessedBatch?.status === 'processed') {
      yield* onBatchStatusUpdate();
      unprocessed.byInvoice.delete(key);
      if (!isProcessable()) return;
    }

    const batch = unprocessed.byInvoice.get(key) ?? (yield* createBatch(store, party, [invoice]));

    unprocessed.byInvoice.set(key, batch);
    yield* markProcessed(store, batch, comment);
    unprocessed.byInvoice.delete(key);
    yield* followUp(invoice, onBatchStatusUpdate);
  }

  const others = compact([invoice.seller, invoice.buyer]).filter(
    ({ modelName }) => modelName !== party.type && invoice.batchStatusFor(modelName),
  );

  const isOwn = ({ organizationInvoicesBatch: batch }: RecordOf<'organization-invoices-batch-invoice'>) =>
    batch?.organizationModelName === party.type && batch.organizationId === party.id;

  return (
    <Card
      title="Accounting"
      subtitle={store.peek(party.type, party.id)?.companyName}
      actions={
        isProcessable() && (
          <Btn size="sm" onClick={() => setMarking(true)}>
            Mark Processed
          </Btn>
        )
      }
    >
      <CardRow label="Batch status">
        <StatusBadge status={status} />
      </CardRow>
      {others.map((other) => (
        <CardRow key={other.modelName} label={`Batch status at ${organizationName(other) ?? ''}`}>
          <StatusBadge status={invoice.batchStatusFor(other.modelName)} />
        </CardRow>
      ))}
      <Loaded from={entries}>
        {(all) =>
          all.some(isOwn) && (
            <List aria-label="Batches" size="sm">
              {all.filter(isOwn).map((entry) => (
                <ListItem
                  key={entry.id}
                  link={{
                    to: `${party.type === 'customer' ? CUSTOMER : BRANCH}.invoice-batches.show`,
                    params: { invoice_batch_id: entry.organizationInvoicesBatchId },
                  }}
                  title={`Batch #${entry.organizationInvoicesBatchId ?? ''}`}
                  aside={<StatusBadge status={entry.importStatus} />}
                >
                  {sortByDescending(entry.mergedStatusChanges, 'changedAt').map((change) => (
                    <StatusChangeDisplay key={change.clientId} statusChange={change} />
                  ))}
                  <div className="relative flex flex-wrap gap-2 pt-1 empty:hidden">
                    <EntryStatusButtons entry={entry} reload={onBatchStatusUpdate} />
                  </div>
                </ListItem>
              ))}
            </List>
          )
        }
      </Loaded>
      {isMarking && (
        <StatusChangeForm
          action="Mark Processed"
          description={`Invoice #${invoice.id}, in ${accountingOf(party, store)}`}
          submit={markInvoiceAsProcessed}
          onClose={() => setMarking(false)}
        />
      )}
    </Card>
  );
});
