import { useRoute } from '@core/router/use-route';
import { TRUCKER } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { InvoiceHistory } from '../invoice-history';
import { InvoiceRoute } from './invoice.route';

export const InvoiceHistoryView = observer(function InvoiceHistoryView() {
  return (
    <PageLayout
      title="Invoice History"
      icon="invoice"
      width="narrow"
      actions={
        <BtnLinkTo to={`${TRUCKER}.invoices.show`} icon="chevron-left">
          Invoice
        </BtnLinkTo>
      }
    >
      <Loaded from={useRoute(InvoiceRoute).modelTask}>
        {(invoice) => <InvoiceHistory invoice={invoice} />}
      </Loaded>
    </PageLayout>
  );
});
