import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { CardFinancialRights } from '@features/time-cards/card-financials/card-financial-rights';
import type { FinancialPerspective } from '@features/time-cards/card-financials/quantity-lines';
import { invoiceLink } from '@features/time-cards/card-lists/invoice-link';
import type { TimeCard } from '@records/time-cards/time-card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';

interface Props {
  card: TimeCard;
  perspective: FinancialPerspective;
}

/** The invoices that bill a card, on the sides whose amounts the user may see. */
export const CardInvoices = observer(function CardInvoices({ card, perspective }: Props) {
  const rights = useService(CardFinancialRights);
  const sides = useComputedTask([card.id, perspective], () => rights.visiblePerspectives(card, perspective));

  return card.invoices.map((invoice) => {
    const side = invoice.isA('trucker-invoice') ? 'trucker' : 'customer';

    return (
      sides.value?.includes(side) && (
        <CardRow key={invoice.id} label={side === 'trucker' ? 'Trucker invoice' : 'Customer invoice'}>
          <TextLink {...invoiceLink(invoice)}>Invoice #{invoice.id}</TextLink>{' '}
          {invoice.status === 'voided' && <StatusBadge status={invoice.status} />}
        </CardRow>
      )
    );
  });
});
