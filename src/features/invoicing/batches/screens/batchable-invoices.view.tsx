import { routeView } from '@core/router/route-view';
import { Store } from '@data/store/store';
import { accountingOf, partyOf } from '@features/invoicing/lists/invoicing-party';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BRANCH } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { InvoiceBatchCreate } from '../invoice-batch-create';
import { BatchableInvoicesRoute } from './batchable-invoices.route';

/** Statuses of invoices that were sent to accounting before, and must be sent again. */
const TO_BATCH_AGAIN = ['revised', 'failed'] as const;

export const BatchableInvoicesView = routeView(BatchableInvoicesRoute, ({ route, screen, modelTask }) => {
  const party = partyOf(route);
  const isForBranch = party.type === 'broker';
  const areBranchInvoices = screen.invoiceType === 'broker-invoice';

  return (
    <PageLayout
      title={isForBranch && areBranchInvoices ? 'Create Broker Invoice Batch' : 'New Invoice Batch'}
      subtitle={`Choose the invoices to hand to ${accountingOf(party, route.use(Store))} together`}
      icon="invoice"
      toolbar={<ListFilters screen={screen} shownCount={2} />}
      actions={
        isForBranch &&
        !areBranchInvoices && (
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
      {screen.filterValue('batchStatus') === 'never_processed' &&
        TO_BATCH_AGAIN.map((status) => (
          <AlsoWaiting
            key={status}
            noun={`${status} invoice`}
            of={[`${screen.invoiceType}s`, 'invoice-date']}
            filter={{ ...screen.scopedFilter, 'batch-status': `${party.type}s|${party.id}|${status}` }}
            zone={route.use(NavHierarchy).timeZoneId}
            onShow={() => screen.changeParam('batchStatus', status)}
          />
        ))}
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
