import { useService } from '@core/services/use-service';
import { settled } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { fewAtOnce } from '@data/loading/few-at-once';
import type { PartyType } from '@features/invoicing/lists/invoicing-party';
import { invoiceLink } from '@features/time-cards/card-lists/invoice-link';
import { formatDay } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { CustomerTruckers } from '@records/customers/customer-truckers';
import { Badge } from '@ui/badges/badge';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { DataTable } from '@ui/tables/data-table';
import { DO_NOT_EXPORT } from '@ui/tables/do-not-export';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { EntryStatusButtons } from './entry-status-buttons';
import type { BatchEntry, BatchInvoice } from './records/batch-copies';

export const ENTRY_QUERY = {
  include: [
    'invoice.buyer',
    'invoice.seller',
    ...['job-production-plan', 'driver', 'trailer', 'tractor'].map((name) => `invoice.time-cards.${name}`),
    'organization-invoices-batch-invoice-status-changes.changed-by',
  ],
};

/** Skipped invoices stay listed, but do not count. */
export function totalOfEntries(entries: readonly BatchEntry[]): number {
  return sumBy(
    entries.filter(({ quantified }) => quantified),
    'invoiceAmount',
  );
}

export const BatchEntries = observer(function BatchEntries({
  entries,
  party,
}: {
  entries: readonly BatchEntry[];
  party: PartyType;
}) {
  const customerTruckers = useService(CustomerTruckers);
  const truckerInvoices = entries.flatMap(({ invoice }) =>
    invoice?.isA('invoice-batches.show.trucker-invoice') ? invoice : [],
  );
  const customerIds = uniq(compact(truckerInvoices.map(({ onlyCustomerId }) => onlyCustomerId)));

  // Loads the links of all customers at once. A batch may have a hundred customers, and each row would send its own request.
  const links = useComputedTask(customerIds, (ids) =>
    fewAtOnce(ids.map((id) => () => settled(customerTruckers.forCustomer(id).load()))),
  );

  return (
    <DataTable
      title="Invoices"
      rows={entries}
      details={{
        labelOf: (entry) => `invoice #${entry.invoiceId ?? ''}`,
        render: (entry) => <EntryDetails entry={entry} />,
      }}
      columns={[
        {
          header: 'Invoice',
          value: (entry) => Number(entry.invoiceId),
          cell: ({ invoice }) =>
            invoice && <TextLink {...invoiceLink(invoice, party)}>#{invoice.id}</TextLink>,
        },
        {
          header: 'Date',
          value: ({ invoice }) => invoice?.invoiceDate,
          cell: ({ invoice }) => formatDay(invoice?.invoiceDate, 'll'),
          isWideOnly: true,
        },
        {
          header: party === 'customer' ? 'To be paid' : 'Company',
          value: ({ invoice }) => invoice?.organizationFor(party)?.companyName,
          cell: ({ invoice }) =>
            invoice && (
              <>
                {invoice.organizationFor(party)?.companyName}{' '}
                {links.value && <DirectBadge invoice={invoice} />}
              </>
            ),
          wraps: true,
          isWideOnly: true,
        },
        {
          header: 'Amount',
          type: 'number',
          value: (entry) => entry.invoiceAmount,
          cell: (entry) => <Amount entry={entry} />,
          format: { type: 'currency' },
          total: totalOfEntries,
        },
        {
          header: 'Status',
          value: (entry) => entry.batchStatus,
          cell: ({ batchStatus, invoice }) => (
            <>
              <StatusBadge status={batchStatus} />{' '}
              {invoice?.status === 'voided' && <StatusBadge status={invoice.status} />}
            </>
          ),
        },
        {
          header: 'Actions',
          isHeaderHidden: true,
          isWideOnly: true,
          cell: (entry) => (
            <div className="flex flex-wrap justify-end gap-2">
              <EntryStatusButtons entry={entry} reload={() => entry.reload(ENTRY_QUERY)} />
            </div>
          ),
        },
      ]}
    />
  );
});

/** Shows the amount with which the invoice was batched. If its work was priced again since, the invoice has another total now. */
const Amount = observer(function Amount({ entry: { invoiceAmount, changedTotal } }: { entry: BatchEntry }) {
  return (
    <>
      {formatCurrency(invoiceAmount)}
      {changedTotal !== undefined && (
        <span className={cn(DO_NOT_EXPORT, 'block text-xs text-warning-ink')}>
          Now {formatCurrency(changedTotal)}
        </span>
      )}
    </>
  );
});

const DirectBadge = observer(function DirectBadge({ invoice }: { invoice: BatchInvoice }) {
  const isDirect = invoice.isA('invoice-batches.show.trucker-invoice') && invoice.isDirectTruckerInvoice;

  return isDirect && <Badge>Direct</Badge>;
});

const EntryDetails = observer(function EntryDetails({ entry }: { entry: BatchEntry }) {
  return (
    <>
      {entry.invoice?.timeCards.map(({ id, jobProductionPlan: plan, driver, tractor, trailer }) => (
        <Facts
          key={id}
          of={[
            `Time card #${id}`,
            plan?.jobNumber,
            plan?.jobName,
            driver?.name,
            tractor?.number && `Tractor ${tractor.number}`,
            trailer?.number && `Trailer ${trailer.number}`,
          ]}
        />
      ))}
      {entry.organizationInvoicesBatchInvoiceStatusChanges.map((change) => (
        <StatusChangeDisplay key={change.id} statusChange={change} />
      ))}
    </>
  );
});
