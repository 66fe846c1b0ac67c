import { routeView } from '@core/router/route-view';
import { OrganizationMap } from '@features/organizations/directory/organization-map';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { linkToBranch } from '../link-to-branch';
import { BranchMapRoute } from './branch-map.route';

export const BranchMapView = routeView(BranchMapRoute, ({ modelTask }) => (
  <PageLayout title="Map" icon="map" actions={<BtnLinkTo to="browse.branches">Cancel</BtnLinkTo>}>
    <LoadedItems from={modelTask} empty={{ icon: 'branch', title: 'No branches yet' }}>
      {(branches) => (
        <OrganizationMap
          organizations={branches}
          linkTo={linkToBranch}
          className="h-[70dvh] rounded-card border"
        />
      )}
    </LoadedItems>
  </PageLayout>
));
