import { useRoute } from '@core/router/use-route';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { formatCurrency } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { PaymentsRoute } from './payments.route';

export const PaymentsView = observer(function PaymentsView() {
  const { modelTask } = useRoute(PaymentsRoute);

  return (
    <PageLayout
      title="Payments"
      icon="dollar-sign"
      actions={<BtnLinkTo to="~payments.balance">Balance</BtnLinkTo>}
    >
      <LoadedList
        aria-label="Payments"
        size="sm"
        from={modelTask}
        items={sortByDescending(modelTask.value, 'paymentDate')}
        empty={{
          icon: 'dollar-sign',
          title: 'No payments yet',
          description: 'Payments show here once the accounting system has recorded them.',
        }}
      >
        {(payment) => (
          <ListItem
            link={{ to: '~payments.show', params: { payment_id: payment.id } }}
            title={formatDay(payment.paymentDate, 'll') || 'Undated payment'}
            subtitle={countOf(payment.lineItems.length, 'line item')}
            aside={
              <span className="font-medium text-ink tabular-nums">
                {formatCurrency(payment.paymentAmount)}
              </span>
            }
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
