import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { contactsOfUser } from '@features/people/users/contacts-of-user';
import { UserPraise } from '@features/people/users/praise/user-praise';
import { UserPraiseRoute } from '@features/people/users/praise/user-praise.route';
import { UserDuplicates } from '@features/people/users/user-duplicates';
import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { UserRoute } from '@session/perspectives/user-route';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { MasqueradeBtn } from '@ui/rights/masquerade-btn';

export const UserOverviewView = routeView(UserPraiseRoute, function UserOverview() {
  const viewer = useService(SessionUser);

  return (
    <RecordPage
      from={useRoute(UserRoute).modelTask}
      title="User"
      subtitle="User Profile"
      icon="user"
      header={(user) => ({
        title: user.name,
        actions: (
          <>
            <MasqueradeBtn user={user} />
            {user.meta.current_user_can_update && (
              <BtnLinkTo to="browse.users.show.edit" icon="edit">
                Edit
              </BtnLinkTo>
            )}
          </>
        ),
      })}
    >
      {(user) => (
        <>
          <UserDuplicates user={user} />
          <Card title="Details">
            <CardRow label="Email address">{contactsOfUser(viewer, user).emailAddress}</CardRow>
            <CardRow label="Mobile number">{contactsOfUser(viewer, user).mobileNumberFormatted}</CardRow>
            <CardRow label="Time zone">{user.timeZoneId?.replaceAll('_', ' ')}</CardRow>
          </Card>
          <PageDirectory scope="user" />
          <UserPraise />
        </>
      )}
    </RecordPage>
  );
});
