import { routeView } from '@core/router/route-view';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { BRANCH } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { InvoiceBatchCreate } from '../invoice-batch-create';
import { BatchableInvoicesRoute } from './batchable-invoices.route';

export const BatchableInvoicesView = routeView(BatchableInvoicesRoute, ({ route, screen, modelTask }) => {
  const party = partyOf(route);
  const isBranchs = party.type === 'broker';
  const isOwn = screen.invoiceType === 'broker-invoice';

  return (
    <PageLayout
      title={isBranchs && isOwn ? 'Create Broker Invoice Batch' : 'New Invoice Batch'}
      subtitle="Choose the invoices to hand to your accounting together"
      icon="invoice"
      toolbar={<ListFilters screen={screen} shownCount={2} />}
      actions={
        isBranchs &&
        !isOwn && (
          <BtnLinkTo
            to={`${BRANCH}.invoices.truckers`}
            query={{ 'is-management-service-type': String(screen.isDirect) }}
            icon="chevron-left"
          >
            {screen.isDirect ? 'Direct Invoices' : 'Trucker Invoices'}
          </BtnLinkTo>
        )
      }
    >
      <LoadedItems
        from={modelTask}
        empty={emptyOrNoMatches(screen, {
          icon: 'invoice',
          title: 'Nothing to batch',
          description: 'No invoice has this batch status.',
        })}
      >
        {(invoices) => (
          <InvoiceBatchCreate
            party={party}
            batchableInvoices={invoices}
            stillBatchable={(chosen) => route.stillBatchable(chosen)}
            onBatchCreate={route.onBatchCreate}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});
