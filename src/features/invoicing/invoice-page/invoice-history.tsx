import type { RecordOf } from '@core/store/record-types';
import { sortByDescending } from '@lib/lists/sort-by';
import { Card, CardBody } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import { observer } from 'mobx-react-lite';

export const InvoiceHistory = observer(function InvoiceHistory({
  invoice,
  title,
}: {
  invoice: RecordOf<'invoice'>;
  title?: string;
}) {
  return (
    <Card title={title}>
      {sortByDescending(invoice.invoiceStatusChanges, 'changedAt').map((change) => (
        <CardBody key={change.id}>
          <StatusChangeDisplay statusChange={change} />
        </CardBody>
      ))}
      {invoice.invoiceStatusChanges.length === 0 && (
        <EmptyState icon="invoice" title="No changes of status yet" />
      )}
    </Card>
  );
});
