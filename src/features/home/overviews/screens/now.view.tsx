import { routeView } from '@core/router/route-view';
import { LatestReleaseNotes } from '@features/communications/release-notes/latest-release-notes';
import { UpcomingMeetings } from '@features/management/meetings/lists/upcoming-meetings';
import { LocationTrackingStatus } from '@features/shell/location-tracking/status/location-tracking-status';
import { formatDay } from '@lib/dates/format-in-zone';
import { firstWord } from '@lib/text/words';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { onDemand } from '@ui/loading/on-demand';
import { PageLayout } from '@ui/page/page-layout';
import { MembershipOrgGroups } from '@ui/sidebar/membership-org-groups';
import { MembershipsLoaded } from '../memberships-loaded';
import { OrganizationGroups } from '../organization-groups';
import { NowRoute } from './now.route';

const ActiveDriverDay = onDemand(
  async () => (await import('@features/driver-days/active-day/active-driver-day')).ActiveDriverDay,
);

const Crews = onDemand(async () => (await import('@features/driver-days/active-day/cards/crews')).Crews);

export const NowView = routeView(NowRoute, ({ route, screen }) => {
  const { user, isAdmin, isDriver, isLaborer } = route.use(SessionUser);
  const firstName = firstWord(user?.name);
  const today = route.use(DateTimeFormatter).today();
  const { groups } = route.use(MembershipOrgGroups);

  return (
    <PageLayout
      title={firstName ? `Welcome, ${firstName}` : 'Welcome'}
      subtitle={formatDay(today, 'dddd, MMMM D')}
      actions={
        user && (
          <BtnLinkTo to="browse.users.show.calendar" params={{ user_id: user.id }} icon="calendar-days">
            My Calendar
          </BtnLinkTo>
        )
      }
    >
      {(isDriver || isAdmin) && <ActiveDriverDay startOn={screen.startOn} setStartOn={screen.setStartOn} />}
      {!isDriver && isLaborer && <Crews date={today} />}

      <LocationTrackingStatus />

      <MembershipsLoaded>
        <OrganizationGroups orgs={groups.flatMap(({ orgs }) => orgs)} />
      </MembershipsLoaded>

      {user && <UpcomingMeetings userId={user.id} />}
      <LatestReleaseNotes />
    </PageLayout>
  );
});
