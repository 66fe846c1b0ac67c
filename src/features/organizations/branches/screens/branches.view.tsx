import { routeView } from '@core/router/route-view';
import { SessionUser } from '@session/user/session-user';
import { CircleIcon } from '@ui/badges/circle-icon';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { BranchHelpTexts } from '../branch-help-texts';
import { linkToBranch } from '../link-to-branch';
import { BranchesRoute } from './branches.route';

export const BranchesView = routeView(BranchesRoute, ({ route, modelTask }) => (
  <PageLayout
    title="Branches"
    icon="branch"
    aside={<BranchHelpTexts />}
    actions={
      route.use(SessionUser).isAdmin && (
        <>
          <BtnLinkTo to="browse.branches.map" icon="map">
            Map
          </BtnLinkTo>
          <BtnLinkTo to="browse.branches.new" variant="primary" icon="plus">
            New Branch
          </BtnLinkTo>
        </>
      )
    }
  >
    <LoadedList
      aria-label="Branches"
      from={modelTask}
      items={route.branches}
      empty={{
        icon: 'branch',
        title: 'No branches yet',
        description: 'A branch stands between customers and the truckers who haul for them.',
      }}
    >
      {(branch) => (
        <ListItem
          link={linkToBranch(branch)}
          leading={<CircleIcon icon="branch" className="rounded-lg" />}
          title={branch.companyName}
        />
      )}
    </LoadedList>
  </PageLayout>
));
