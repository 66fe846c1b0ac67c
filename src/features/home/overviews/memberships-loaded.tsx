import { useService } from '@core/services/use-service';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import type { EmptyStateProps } from '@ui/states/empty-state';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

const NO_MEMBERSHIP: EmptyStateProps = {
  icon: 'membership',
  title: 'You have no membership yet',
  description:
    'Ask a manager at your company to add you, with the email address or mobile number that you signed in with.',
};

const FOR_ADMINS: EmptyStateProps = {
  icon: 'broker',
  title: 'Choose a branch to work in',
  description: 'As an administrator you may open any organization without being a member of it.',
  action: (
    <BtnLinkTo to="browse.branches" variant="primary">
      All Branches
    </BtnLinkTo>
  ),
};

/** Shows its content once the user's organizations are loaded. Until then, it shows that they are loading, have failed or do not exist. */
export const MembershipsLoaded = observer(function MembershipsLoaded({ children }: { children: ReactNode }) {
  const { membershipOptions, isAdmin } = useService(SessionUser);
  const { own } = useService(MembershipOrgGroups);
  const { isLoading, errors, retry } = membershipOptions;

  return (
    <LoadedItems
      from={{ value: own, isLoading, errors, retry }}
      empty={isAdmin ? FOR_ADMINS : { ...NO_MEMBERSHIP, action: <Btn onClick={retry}>Look Again</Btn> }}
    >
      {() => <div className="flex flex-col gap-4">{children}</div>}
    </LoadedItems>
  );
});
