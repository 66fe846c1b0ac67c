import { routeView } from '@core/router/route-view';
import { invoiceLink } from '@features/time-cards/card-lists/invoice-link';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { formatCurrency } from '@lib/numbers/format-number';
import { TextLink } from '@ui/navigation/text-link';
import { RecordPage } from '@ui/page/record-page';
import { DataTable } from '@ui/tables/data-table';
import { PaymentRoute } from './payment.route';

export const PaymentView = routeView(PaymentRoute, ({ modelTask: load }) => (
  <RecordPage
    from={load}
    title="Payment"
    icon="dollar-sign"
    header={(payment) => ({
      title: `Payment of ${formatCurrency(payment.paymentAmount)}`,
      subtitle: formatDay(payment.paymentDate, 'll'),
    })}
  >
    {(payment) => (
      <DataTable
        title="Line Items"
        rows={payment.linkedLineItems}
        columns={[
          {
            header: 'Pays',
            cell: ({ invoice, type }) =>
              invoice ? (
                <TextLink {...invoiceLink(invoice)}>Invoice #{invoice.id}</TextLink>
              ) : (
                formatKey(type)
              ),
          },
          {
            header: 'Invoice Date',
            cell: ({ invoice }) => formatDay(invoice?.invoiceDate, 'll'),
            isWideOnly: true,
          },
          { header: 'QuickBooks ID', value: (item) => item['quickbooks-id'] },
          {
            header: 'Amount',
            type: 'number',
            value: (item) => item.amount,
            format: { type: 'currency' },
            total: 'sum',
          },
        ]}
      />
    )}
  </RecordPage>
));
