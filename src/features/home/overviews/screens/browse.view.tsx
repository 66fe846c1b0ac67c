import { useService } from '@core/services/use-service';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { fuzzySearch } from '@lib/text/search';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { CARD_SURFACE } from '@ui/cards/card-surface';
import { SearchInput } from '@ui/inputs/search-input';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AdministrationCard } from '../administration-card';
import { MembershipsLoaded } from '../memberships-loaded';
import { OrganizationGroups } from '../organization-groups';

export const BrowseView = observer(function BrowseView() {
  const { isAdmin } = useService(SessionUser);
  const orgGroups = useService(MembershipOrgGroups);
  const [searchText, setSearchText] = useState('');
  const [isShowingTip, setIsShowingTip] = useState(false);

  const all = orgGroups.groups.flatMap(({ orgs }) => orgs);
  const matches = fuzzySearch(all, searchText, ['name']);

  function toggleControlled() {
    setIsShowingTip(true);
    orgGroups.toggleBrokerControlledOrgs();
  }

  return (
    <PageLayout
      title="Home"
      subtitle="Your organizations, by kind"
      icon="home"
      aside={isAdmin ? <AdministrationCard /> : undefined}
    >
      <MembershipsLoaded>
        <div className="flex flex-wrap items-center justify-between gap-x-6 gap-y-3">
          <SearchInput
            placeholder="Find an organization"
            value={searchText}
            onSearch={setSearchText}
            className="w-full sm:w-72"
          />
          {orgGroups.controlled.length > 0 && (
            <Switch
              label="Show controlled organizations"
              value={!orgGroups.isHidingControlled}
              onChange={toggleControlled}
            />
          )}
        </div>

        {isShowingTip && (
          <AlertBox tone="blue">
            Controlled organizations are the customers and truckers that your branch runs itself. You may work
            in them without being a member.
          </AlertBox>
        )}

        <OrganizationGroups orgs={matches} />
        {matches.length === 0 && (
          <EmptyState icon="search" title="No organization matches" className={CARD_SURFACE} />
        )}
      </MembershipsLoaded>
    </PageLayout>
  );
});
