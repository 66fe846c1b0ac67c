import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatCurrency } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { TRUCKER } from '@session/navigation/perspectives';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

export const InvoicePayments = observer(function InvoicePayments({
  invoice,
}: {
  invoice: RecordOf<'trucker-invoice'>;
}) {
  // The invoice stays in the store, so its payments would otherwise be those of the first visit.
  const present = useComputedTask([invoice.id, invoice.quickbooksId], () => {
    invoice.paymentsTask.retry();
    return invoice.paymentsTask.wait();
  });

  return (
    <Card title="Payments" textAlign="right">
      <Loaded from={present.current}>
        {(payments) => (
          <>
            {payments.map(({ payment, filteredLineItems }) => (
              <CardRow key={payment.id} label={formatDay(payment.paymentDate, 'll')}>
                <TextLink
                  to={`${TRUCKER}.payments.show`}
                  params={{ trucker_id: invoice.truckerId, payment_id: payment.id }}
                >
                  {formatCurrency(sumBy(filteredLineItems, ({ amount }) => toNumber(amount)))}
                </TextLink>
              </CardRow>
            ))}
            <CardRow label="Remaining due">{formatCurrency(invoice.remainingDue)}</CardRow>
            {payments.length === 0 && invoice.status !== 'voided' && (
              <CardRow label="Expected">{formatDay(invoice.expectedPaymentDate, 'll')}</CardRow>
            )}
          </>
        )}
      </Loaded>
    </Card>
  );
});
