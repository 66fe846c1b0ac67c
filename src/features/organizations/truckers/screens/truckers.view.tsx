import { routeView } from '@core/router/route-view';
import { OrganizationList } from '@features/organizations/directory/organization-list';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { isTruckerShown } from '../trucker-filters';
import { TruckersRoute } from './truckers.route';

export const TruckersView = routeView(TruckersRoute, ({ route, screen }) => {
  const { colorHex, showUnmanaged } = screen;

  return (
    <PageLayout
      title="Truckers"
      icon="trucker"
      toolbar={<ListFilters screen={screen} shownCount={3} />}
      actions={
        <BtnLinkTo to="~truckers.new" variant="primary" icon="plus">
          New Trucker
        </BtnLinkTo>
      }
    >
      <OrganizationList
        modelName="trucker"
        filter={{ broker: route.param('branch_id'), ...screen.filter }}
        filterFn={(trucker) => isTruckerShown(trucker, { colorHex, showUnmanaged })}
        empty={emptyOrNoMatches(screen, {
          icon: 'trucker',
          title: 'No active, managed truckers',
          description: 'A trucker is a company that hauls for the branch.',
        })}
      />
    </PageLayout>
  );
});
