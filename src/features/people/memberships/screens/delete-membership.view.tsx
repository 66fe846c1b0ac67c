import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { membershipChanged } from '../membership-changed';
import { MembershipRoute } from './membership.route';

export const DeleteMembershipView = observer(function DeleteMembershipView() {
  return (
    <DeletePage
      from={useRoute(MembershipRoute).modelTask}
      kind="Membership"
      nameOf={({ user }) => `the membership of ${user?.name ?? 'this user'}`}
      afterDelete={membershipChanged}
      cancelTo="~memberships.show"
      doneTo="~memberships"
    />
  );
});
