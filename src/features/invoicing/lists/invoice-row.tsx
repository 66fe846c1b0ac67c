import type { RecordOf } from '@core/store/record-types';
import { invoiceLink } from '@features/time-cards/card-lists/invoice-link';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatCurrency } from '@lib/numbers/format-number';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { PartyType } from './invoicing-party';

interface Props {
  invoice: RecordOf<'invoice'>;
  /** The organization in view, whose batch status is shown. */
  party?: PartyType;
  /** Further facts for the second line. */
  facts?: readonly string[];
  leading?: ReactNode;
  /** The amount that is still to be paid. It is negative if too much was paid. */
  due?: number;
}

export const InvoiceRow = observer(function InvoiceRow({
  invoice,
  party,
  facts = [],
  leading,
  due = invoice.totalAmount ?? 0,
}: Props) {
  const isBought = invoice.isA('trucker-invoice') ? party !== 'trucker' : party === 'customer';
  const batchStatus = party && party !== 'trucker' ? invoice.batchStatusFor(party) : undefined;
  const otherSide = party === 'trucker' ? undefined : isBought ? invoice.seller : invoice.buyer;

  return (
    <ListItem
      link={invoiceLink(invoice, party)}
      leading={leading}
      title={<Facts of={[`Invoice #${invoice.id}`, otherSide?.companyName]} />}
      subtitle={
        <Facts
          of={[
            formatDay(invoice.invoiceDate, 'll'),
            invoice.dueOn && `Due ${formatDay(invoice.dueOn, 'll')}`,
            due !== (invoice.totalAmount ?? 0) &&
              (due < 0 ? 'Paid too much' : `Rest of ${formatCurrency(invoice.totalAmount)}`),
            ...facts,
          ]}
        />
      }
      aside={
        <>
          {invoice.status !== 'approved' && <StatusBadge status={invoice.status} />}
          {batchStatus !== invoice.status && <StatusBadge status={batchStatus} />}
          <span className="font-medium text-ink tabular-nums sm:min-w-24 sm:text-right">
            {formatCurrency(due)}
          </span>
        </>
      }
    />
  );
});
