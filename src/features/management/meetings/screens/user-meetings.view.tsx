import { routeView } from '@core/router/route-view';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { MeetingRow } from '../lists/meeting-row';
import { UserMeetingsRoute } from './meeting-lists.route';

export const UserMeetingsView = routeView(UserMeetingsRoute, ({ route, screen, modelTask }) => (
  <PageLayout title="Meetings" icon="meeting" toolbar={<ListFilters screen={screen} />}>
    <RefreshWhileShown load={modelTask} every={5 * 60_000} />
    <LoadedList
      aria-label="Meetings"
      from={modelTask}
      items={route.meetings}
      empty={emptyOrNoMatches(screen, { icon: 'meeting', title: 'No meetings yet' })}
    >
      {(meeting) => <MeetingRow meeting={meeting} isOfUser />}
    </LoadedList>
  </PageLayout>
));
