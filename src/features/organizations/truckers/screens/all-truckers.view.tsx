import { routeView } from '@core/router/route-view';
import { OrganizationList } from '@features/organizations/directory/organization-list';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { AllTruckersRoute } from './all-truckers.route';

export const AllTruckersView = routeView(AllTruckersRoute, ({ screen }) => (
  <PageLayout
    title="Truckers"
    subtitle="Of every branch"
    icon="trucker"
    toolbar={<ListFilters screen={screen} />}
  >
    <OrganizationList
      modelName="trucker"
      filter={screen.filter}
      empty={emptyOrNoMatches(screen, {
        icon: 'trucker',
        title: 'No active truckers',
        description: 'Add one from the list of its branch.',
      })}
    />
  </PageLayout>
));
