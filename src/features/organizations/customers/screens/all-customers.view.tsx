import { routeView } from '@core/router/route-view';
import { OrganizationList } from '@features/organizations/directory/organization-list';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { AllCustomersRoute } from './all-customers.route';

export const AllCustomersView = routeView(AllCustomersRoute, ({ screen }) => (
  <PageLayout
    title="Customers"
    subtitle="Of every branch"
    icon="customer"
    toolbar={<ListFilters screen={screen} />}
  >
    <OrganizationList
      modelName="customer"
      filter={screen.filter}
      empty={emptyOrNoMatches(screen, {
        icon: 'customer',
        title: 'No customers yet',
        description: 'Add one from the list of its branch.',
      })}
    />
  </PageLayout>
));
