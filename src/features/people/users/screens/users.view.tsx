import { routeView } from '@core/router/route-view';
import { countOf } from '@lib/text/pluralize';
import { Avatar } from '@ui/badges/avatar';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { MasqueradeBtn } from '@ui/rights/masquerade-btn';
import { Facts } from '@ui/text/facts';
import { UsersRoute } from './users.route';

export const UsersView = routeView(UsersRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Users"
    icon="users"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <BtnLinkTo to="browse.users.new" variant="primary" icon="plus">
        New User
      </BtnLinkTo>
    }
  >
    <LoadedList
      aria-label="Users"
      from={modelTask}
      empty={emptyOrNoMatches(screen, { icon: 'users', title: 'No users yet' })}
    >
      {(user) => (
        <ListItem
          link={{ to: 'browse.users.show', params: { user_id: user.id } }}
          leading={<Avatar name={user.name} />}
          title={user.name}
          subtitle={<Facts of={[user.emailAddress, user.mobileNumberFormatted]} />}
          aside={
            <>
              {user.isSuspendedFromDriving && <Badge tone="red">Suspended</Badge>}
              {user.isAdmin && <Badge tone="purple">Administrator</Badge>}
              <span className="max-sm:hidden">{countOf(user.memberships.length, 'membership')}</span>
            </>
          }
          actions={<MasqueradeBtn user={user} variant="ghost" isIconOnly />}
        />
      )}
    </LoadedList>
  </PageLayout>
));
