import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { RecentOpenActionItems } from '../lists/recent-open-action-items';
import { MANAGEMENT_ROUTES } from '../responsible-organization';
import { ManagementRoute } from './management.route';

export const ManagementView = routeView(ManagementRoute, ({ route }) => {
  const { organization } = route;
  const management = MANAGEMENT_ROUTES[organization.type];

  return (
    <PageLayout
      title="Management"
      actions={
        <>
          {/* A supplier's page has no incidents. It has the people who are told about them instead. */}
          {organization.type === 'material-supplier' ? (
            <BtnLinkTo to={`${management}.incidents.subscriptions`} icon="bell">
              Incident Subscriptions
            </BtnLinkTo>
          ) : (
            <BtnLinkTo to={`${management}.incidents`} icon="incident">
              Incidents
            </BtnLinkTo>
          )}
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
