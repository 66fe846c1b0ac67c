import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatCurrency } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

/** The panel opens over any page, so its links need every id. */
function linkTo(to: LinkTarget['to'], ids: Record<string, Maybe<string>>): LinkTarget | undefined {
  const params = Object.entries(ids).filter((entry): entry is [string, string] => Boolean(entry[1]));

  return params.length === Object.keys(ids).length ? { to, params: Object.fromEntries(params) } : undefined;
}

export const ShiftRow = observer(function ShiftRow({
  shift,
}: {
  shift: RecordOf<'tender-job-schedule-shift'>;
}) {
  const formatWhen = useFormatWhen();
  const planned = shift.jobScheduleShift;

  return (
    <ListItem
      link={linkTo(`${TRUCKER}.shifts.show`, {
        branch_id: planned?.brokerId,
        trucker_id: shift.acceptedTruckerId ?? planned?.acceptedTruckerId,
        shift_id: shift.id,
      })}
      title={shift.sellerOperationsContact?.name ?? 'No driver'}
      subtitle={
        <Facts
          of={[
            formatWhen(shift.startAt, { timeZone: zoneOf(shift) }),
            planned?.acceptedTrucker?.companyName,
            shift.trailer?.number && `Trailer ${shift.trailer.number}`,
            shift.tractor?.number && `Tractor ${shift.tractor.number}`,
            planned?.customer?.companyName,
            planned?.job?.jobSite?.name,
          ]}
        />
      }
    />
  );
});

export const BatchRow = observer(function BatchRow({
  batch,
}: {
  batch: RecordOf<'organization-invoices-batch'>;
}) {
  const formatWhen = useFormatWhen();

  return (
    <ListItem
      link={linkTo(`${CUSTOMER}.invoice-batches.show`, {
        branch_id: batch.customer?.brokerId,
        customer_id: batch.customerId,
        invoice_batch_id: batch.id,
      })}
      title={`Batch #${batch.id}`}
      subtitle={
        <Facts
          of={[
            batch.customer?.companyName,
            formatWhen(batch.createdAt),
            countOf(batch.invoices.length, 'invoice'),
          ]}
        />
      }
      aside={<StatusBadge status={batch.status} />}
    />
  );
});

export const InvoiceRow = observer(function InvoiceRow({ invoice }: { invoice: RecordOf<'broker-invoice'> }) {
  return (
    <ListItem
      link={linkTo(`${CUSTOMER}.invoices.show`, {
        branch_id: invoice.broker?.id,
        customer_id: invoice.customerId,
        invoice_id: invoice.id,
      })}
      title={`Invoice #${invoice.id}`}
      subtitle={<Facts of={[invoice.customer?.companyName, formatDay(invoice.invoiceDate, 'll')]} />}
      aside={formatCurrency(invoice.totalAmount)}
    />
  );
});
