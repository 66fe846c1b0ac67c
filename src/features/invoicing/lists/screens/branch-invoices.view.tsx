import { routeView } from '@core/router/route-view';
import { BRANCH } from '@session/navigation/perspectives';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListFilters } from '@ui/filters/list-filters';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { BranchInvoicesRoute } from './branch-invoices.route';

export const BranchInvoicesView = routeView(BranchInvoicesRoute, ({ screen }) => {
  const truckerList = (isDirect: boolean) => ({
    to: `${BRANCH}.invoices.truckers` as const,
    query: { ...screen.query, 'is-management-service-type': String(isDirect) },
  });

  return (
    <PageLayout
      title="Invoices"
      icon="invoice"
      toolbar={screen.isFiltered && <ListFilters screen={screen} shownCount={0} />}
      actions={
        <>
          <BtnLinkTo to="~invoices.search" icon="search">
            Search
          </BtnLinkTo>
          <BtnLinkTo to="~invoices.create-batch" query={screen.query}>
            New Batch
          </BtnLinkTo>
          <BtnLinkTo to="~invoices.generation" variant="primary">
            Generate Invoices
          </BtnLinkTo>
        </>
      }
    >
      <List aria-label="Kinds of invoice">
        <ListItem
          icon="customer"
          title="Customer Invoices"
          subtitle="What the branch bills to its customers"
          link={{ to: `${BRANCH}.invoices.customers`, query: screen.query }}
        />
        <ListItem
          icon="trucker"
          title="Trucker Invoices"
          subtitle="What truckers bill to the branch"
          link={truckerList(false)}
        />
        <ListItem
          icon="trucker"
          title="Direct Invoices"
          subtitle="From truckers who work for a customer directly"
          link={truckerList(true)}
        />
      </List>
    </PageLayout>
  );
});
