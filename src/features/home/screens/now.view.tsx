import { routeView } from '@core/router/route-view';
import { LocationTrackingStatus } from '@features/location-tracking/status/location-tracking-status';
import { formatDay } from '@lib/dates/format-in-zone';
import { firstWord } from '@lib/text/words';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
import { PageLayout } from '@ui/page/page-layout';
import { MembershipOrgGroups } from '@ui/sidebar/membership-org-groups';
import { MembershipsLoaded } from '../memberships-loaded';
import { OrganizationGroups } from '../organization-groups';
import { NowRoute } from './now.route';

export const NowView = routeView(NowRoute, ({ route }) => {
  const firstName = firstWord(route.use(SessionUser).user?.name);
  const today = route.use(DateTimeFormatter).today();
  const { groups } = route.use(MembershipOrgGroups);

  return (
    <PageLayout
      title={firstName ? `Welcome, ${firstName}` : 'Welcome'}
      subtitle={formatDay(today, 'dddd, MMMM D')}
    >
      <LocationTrackingStatus />

      <MembershipsLoaded>
        <OrganizationGroups orgs={groups.flatMap(({ orgs }) => orgs)} />
      </MembershipsLoaded>
    </PageLayout>
  );
});
