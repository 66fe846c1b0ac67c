import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { RecentOpenActionItems } from '../lists/recent-open-action-items';
import { MANAGEMENT_ROUTES, organizationOf } from '../responsible-organization';

class ManagementRoute extends Route {}

export const ManagementView = routeView(ManagementRoute, ({ route }) => {
  const organization = organizationOf(route);
  const management = MANAGEMENT_ROUTES[organization.type];

  return (
    <PageLayout
      title="Management"
      actions={
        <>
          <BtnLinkTo to={`${management}.incidents`} icon="incident">
            Incidents
          </BtnLinkTo>
          <BtnLinkTo to={`${management}.action-items.new`} variant="primary" icon="plus">
            New Action Item
          </BtnLinkTo>
        </>
      }
    >
      <RecentOpenActionItems organization={organization} />
    </PageLayout>
  );
});
