import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedSoFar } from '@ui/states/loaded-so-far';
import { InvoiceListTabs } from '../invoice-list-tabs';
import { InvoiceRow } from '../invoice-row';
import { partyOf } from '../invoicing-party';
import { InvoiceListRoute } from './invoice-list.route';

export const InvoiceListView = routeView(InvoiceListRoute, ({ route, screen, modelTask }) => {
  const user = useService(SessionUser);
  const party = partyOf(route);
  const isTruckers = party.type === 'trucker';
  const isOwn = screen.invoiceType === 'broker-invoice';
  const branchTitle = isOwn ? 'Customer Invoices' : screen.isDirect ? 'Direct Invoices' : 'Trucker Invoices';
  const batching = `${screen.indexRouteName}.create-batch`;

  return (
    <PageLayout
      title={party.type === 'broker' ? branchTitle : 'Invoices'}
      icon="invoice"
      toolbar={
        <>
          <InvoiceListTabs screen={screen} />
          <ListFilters screen={screen} shownCount={3} />
        </>
      }
      actions={
        <>
          {(!isTruckers || user.isMemberOfBranch) && (
            <BtnLinkTo to={`${party.root}.invoices.generation`}>Generate Invoices</BtnLinkTo>
          )}
          {route.router.tree.has(batching) && user.canProcessInvoiceBatches && (
            <BtnLinkTo to={batching} query={screen.query} variant="primary" icon="plus">
              New Batch
            </BtnLinkTo>
          )}
        </>
      }
      menu={
        party.type === 'customer' && (
          <MenuItem
            icon="check"
            isDisabled={route.preferredList === route.listName}
            onClick={route.preferThisList}
          >
            Open this list first
          </MenuItem>
        )
      }
    >
      {screen.filterValue('materialSupplier') && (
        <LoadedSoFar pages={modelTask} loadAllTask={route.fetchAllInvoicesTask}>
          Only the {modelTask.records.length} invoices loaded so far were searched for this supplier.
        </LoadedSoFar>
      )}

      <LoadedList
        aria-label="Invoices"
        size="sm"
        from={modelTask}
        items={route.filteredInvoices}
        empty={emptyOrNoMatches(screen, {
          icon: 'invoice',
          title: 'No invoices yet',
          description: 'Invoices are generated from approved time cards.',
        })}
      >
        {(invoice) => (
          <InvoiceRow
            invoice={invoice}
            party={party.type}
            facts={isTruckers ? [] : invoice.materialSuppliers.map(({ name }) => name ?? '')}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
