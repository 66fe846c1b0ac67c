import type { RecordOf } from '@core/store/record-types';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatCurrency, formatPrice } from '@lib/numbers/format-number';
import { isJsonObject } from '@lib/values/objects';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { CardRow } from '@ui/cards/card-row';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

/** Returns the terms as text. The server sends a text, or an object that has one. */
function termsOf(details: unknown): string | undefined {
  const text = isJsonObject(details) ? details.description : details;
  return typeof text === 'string' ? text : undefined;
}

/** Returns every number in the notes, because each could be a purchase order. */
const poNumbersIn = (notes: string | null | undefined): string[] => notes?.match(/\d+/g) ?? [];

/** The head of an invoice, on the screen and on paper. */
export const InvoiceSummary = observer(function InvoiceSummary({
  invoice,
}: {
  invoice: RecordOf<'invoice'>;
}) {
  const terms = termsOf(invoice.meta.payment_terms_details);
  const poNumbers = poNumbersIn(invoice.notes);

  return (
    <Card>
      <CardCells>
        <CardCell label="Total">{formatCurrency(invoice.totalAmount)}</CardCell>
        <CardCell label="Invoice date">{formatDay(invoice.invoiceDate, 'll')}</CardCell>
        <CardCell label="Due" hint={terms}>
          {formatDay(invoice.dueOn, 'll')}
        </CardCell>
      </CardCells>
      <CardRow label="From">
        <Address company={invoice.seller} />
      </CardRow>
      <CardRow label="Bill to">
        <Address company={invoice.buyer} />
      </CardRow>
      {poNumbers.length > 0 && <CardRow label="PO number">{poNumbers.join(', ')}</CardRow>}
      {invoice.notes && <CardRow label="Notes">{invoice.notes}</CardRow>}
    </Card>
  );
});

const Address = observer(function Address({
  company,
}: {
  company: RecordOf<'broker' | 'customer' | 'trucker'> | null;
}) {
  return (
    <>
      <div className="font-medium">{company?.companyName}</div>
      <div className="whitespace-pre-line text-ink-muted">
        {company?.companyAddress?.replace(/,\s*/, '\n')}
      </div>
    </>
  );
});

/** On paper the lines are the server's own, and only those with an amount. */
export const PrintedLines = observer(function PrintedLines({ invoice }: { invoice: RecordOf<'invoice'> }) {
  return (
    <DataTable
      aria-label="Line items"
      size="sm"
      rows={invoice.timeCardLineItemRows.filter(({ amount }) => Boolean(amount))}
      columns={[
        { header: 'Card', cell: (row) => row.time_card_id && `#${row.time_card_id}` },
        { header: 'Item', value: (row) => row.description, className: 'min-w-32 whitespace-normal' },
        { header: 'Quantity', type: 'number', value: (row) => row.quantity, format: { type: 'default' } },
        {
          header: 'Rate',
          type: 'number',
          value: (row) => row.price_per_unit,
          cell: (row) => formatPrice(row.price_per_unit),
        },
        {
          header: 'Amount',
          type: 'number',
          value: (row) => row.amount,
          format: { type: 'currency' },
          total: () => invoice.totalAmount,
        },
      ]}
    />
  );
});
