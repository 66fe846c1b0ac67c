import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { UserRoute } from '@session/perspectives/user-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { UserPraise } from '../praise/user-praise';
import { UserPraiseRoute } from '../praise/user-praise.route';
import { UserPage } from '../user-page';
import { UserProfile } from '../user-profile';

export const ProfileView = routeView(UserPraiseRoute, function Profile() {
  const canUpdate = useRoute(UserRoute).modelTask.value?.meta.current_user_can_update;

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

          <UserPraise />
        </>
      )}
    </UserPage>
  );
});
