import { routeView } from '@core/router/route-view';
import { LatestReleaseNotes } from '@features/communications/release-notes/latest-release-notes';
import { UpcomingMeetings } from '@features/management/meetings/lists/upcoming-meetings';
import { LocationTrackingStatus } from '@features/shell/location-tracking/status/location-tracking-status';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { formatDay } from '@lib/dates/format-in-zone';
import { firstWord } from '@lib/text/words';
import { asNamed } from '@platform/translation/translated';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { useReadersToday } from '@ui/dates/use-today';
import { onDemand } from '@ui/loading/on-demand';
import { useNow } from '@ui/motion/use-now';
import { PageLayout } from '@ui/page/page-layout';
import { OwnOrganizations } from '../own-organizations';
import { NowRoute } from './now.route';

// These load on demand, because each user needs the code of only one kind of day.
const ActiveDriverDay = onDemand(
  async () => (await import('@features/driver-days/active-day/active-driver-day')).ActiveDriverDay,
);
const TruckersOffers = onDemand(async () => (await import('../truckers-offers')).TruckersOffers, null);
const TruckersAssignments = onDemand(
  async () => (await import('../truckers-assignments')).TruckersAssignments,
  null,
);
const Crews = onDemand(async () => (await import('@features/driver-days/active-day/cards/crews')).Crews);
const DayAtTheDesk = onDemand(async () => (await import('../day-at-the-desk')).DayAtTheDesk);

export const NowView = routeView(NowRoute, ({ route, screen }) => {
  const { user, isAdmin, isDriver, isLaborer, membershipOptions } = route.use(SessionUser);
  const firstName = firstWord(user?.name);
  // Keeps the page current, because a phone may show it again the next morning.
  useNow();
  const today = useReadersToday();
  const { truckerMemberships, hasAccessToAnyBroker, hasAccessToAnyCustomer } = membershipOptions;
  const managesTrucker = truckerMemberships.some(({ isManager }) => isManager);
  const hasNoOrganization = !!membershipOptions.value && route.use(MembershipOrgGroups).own.length === 0;
  const hasOffice = managesTrucker || hasAccessToAnyBroker || hasAccessToAnyCustomer;
  const hasDesk = isAdmin || (isDriver ? hasOffice : !hasNoOrganization);

  if (!user) return null;

  // The driver's day has columns of its own.
  const isOneColumn = isDriver || isAdmin;
  const desk = hasDesk && <DayAtTheDesk key={today} userId={user.id} />;
  const besides = (
    <>
      {!hasNoOrganization && <OwnOrganizations />}
      <UpcomingMeetings userId={user.id} isAfterToday={hasDesk} />
      <LatestReleaseNotes />
    </>
  );

  return (
    <PageLayout
      title={firstName ? <>Welcome, {asNamed(firstName)}</> : 'Welcome'}
      subtitle={formatDay(today, 'dddd, MMMM D')}
      actions={
        isDriver && (
          <BtnLinkTo to="browse.users.show.calendar" params={{ user_id: user.id }} icon="calendar-days">
            My Calendar
          </BtnLinkTo>
        )
      }
      aside={isOneColumn ? undefined : besides}
    >
      {hasNoOrganization && <OwnOrganizations />}
      {isDriver && managesTrucker && <TruckersOffers />}
      {isDriver && managesTrucker && <TruckersAssignments />}
      {!isDriver && isLaborer && <Crews date={today} />}
      {!isDriver && desk}
      {isOneColumn && <ActiveDriverDay startOn={screen.startOn} setStartOn={screen.setStartOn} />}
      {isDriver && desk}
      <LocationTrackingStatus />
      {isOneColumn && besides}
    </PageLayout>
  );
});
