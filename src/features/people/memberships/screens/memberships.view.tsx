import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { countOf } from '@lib/text/pluralize';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { SearchInput } from '@ui/inputs/search-input';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { MembershipItem } from '../membership-item';
import { searchMemberships } from '../search-memberships';
import { MembershipAreaRoute } from './membership-area.route';
import { MembershipsRoute } from './memberships.route';

export const MembershipsView = routeView(MembershipsRoute, function Memberships({ modelTask }) {
  const { area, canManage } = useRoute(MembershipAreaRoute);
  const [searchQuery, setSearchQuery] = useState('');

  return (
    <PageLayout
      title={area.title}
      subtitle={modelTask.value && countOf(modelTask.value.length, 'member')}
      icon="users"
      toolbar={
        <SearchInput
          value={searchQuery}
          onSearch={setSearchQuery}
          placeholder="Name, email, number or title"
          className="w-full sm:w-80"
        />
      }
      actions={
        canManage && (
          <BtnLinkTo to="~memberships.new" variant="primary" icon="user-plus">
            Add Member
          </BtnLinkTo>
        )
      }
    >
      <LoadedList
        aria-label="Members"
        from={modelTask}
        items={searchMemberships(modelTask.value ?? [], searchQuery)}
        empty={
          searchQuery
            ? { icon: 'search', title: 'Nobody matches' }
            : {
                icon: 'users',
                title: 'No members yet',
                description: 'Members can sign in and work for this organization.',
              }
        }
      >
        {(membership) => <MembershipItem membership={membership} contacts={area.contacts} />}
      </LoadedList>
    </PageLayout>
  );
});
