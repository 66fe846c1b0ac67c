import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { joinPresent } from '@lib/text/join';
import { UserRoute } from '@session/perspectives/user-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Tabs } from '@ui/navigation/tabs';
import { UserPage } from '../user-page';
import { UserProfile } from '../user-profile';
import { ProfileRoute } from './profile.route';

const PRAISE_TABS = [
  { id: 'received', label: 'Praise Received' },
  { id: 'given', label: 'Praise Given' },
] as const;

export const ProfileView = routeView(ProfileRoute, function Profile({ screen, modelTask }) {
  const canUpdate = useRoute(UserRoute).modelTask.value?.meta.current_user_can_update;
  const isGiven = screen.selectedView === 'given';

  return (
    <UserPage
      title="Profile"
      icon="user"
      actions={
        canUpdate && (
          <BtnLinkTo to="browse.users.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        )
      }
    >
      {(user) => (
        <>
          <UserProfile user={user} />

          <Tabs
            aria-label="Praise"
            tabs={PRAISE_TABS}
            selected={isGiven ? 'given' : 'received'}
            onSelect={(id) => (screen.selectedView = id)}
          >
            <LoadedList
              aria-label="Praise"
              from={modelTask}
              empty={{ icon: 'thumbs-up', title: 'No praise yet', isCompact: true }}
            >
              {({ id, description, givenBy, recipients }) => (
                <ListItem
                  link={{ to: 'browse.public-praises.show', params: { public_praise_id: id } }}
                  title={description}
                  subtitle={joinPresent(
                    isGiven ? ['To', recipients.map(({ name }) => name).join(', ')] : ['From', givenBy?.name],
                    ' ',
                  )}
                />
              )}
            </LoadedList>
          </Tabs>
        </>
      )}
    </UserPage>
  );
});
