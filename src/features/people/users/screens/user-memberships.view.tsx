import { useApp, useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { MembershipRow } from '@features/people/memberships/membership-row';
import { isVisibleTo, loadUserMemberships } from '@features/people/memberships/user-memberships';
import { SessionUser } from '@session/user/session-user';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { UserPage } from '../user-page';

export const UserMembershipsView = observer(function UserMembershipsView() {
  return (
    <UserPage title="Memberships" icon="membership">
      {(user) => <UserMemberships userId={user.id} />}
    </UserPage>
  );
});

const UserMemberships = observer(function UserMemberships({ userId }: { userId: string }) {
  const app = useApp();
  const sessionUser = useService(SessionUser);

  const memberships = useComputedTask(userId, (id) => loadUserMemberships(app, id));

  return (
    <LoadedList
      aria-label="Memberships"
      from={memberships}
      empty={{
        icon: 'membership',
        title: 'No memberships',
        description: 'The organizations that this user works for show here.',
      }}
    >
      {(membership) => isVisibleTo(sessionUser, membership) && <MembershipRow membership={membership} />}
    </LoadedList>
  );
});
