import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { addDays, startOfDay } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { useReadersToday } from '@ui/dates/use-today';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ATTENDED_INCLUDES, attendedMeetings } from './attended-meetings';
import { MeetingRow } from './meeting-row';

interface Props {
  userId: string;
  /** If true, today's meetings are left out, because the page lists them elsewhere. */
  isAfterToday?: boolean;
}

/** Lists the meetings that a user attends in the next seven days. If there are none, this shows nothing. */
export const UpcomingMeetings = observer(function UpcomingMeetings({ userId, isAfterToday }: Props) {
  const store = useService(Store);
  const zone = readersZone(useService(Clock));
  const today = useReadersToday();
  const [isExpanded, setExpanded] = useState(true);

  const midnight = startOfDay(isAfterToday ? addDays(today, 1) : today, zone);
  const loading = useQueryAll('meeting', {
    filter: {
      attendee: userId,
      ...dayBounds('start-at', { startOn: today, endOn: addDays(today, 6) }, zone),
    },
    include: ATTENDED_INCLUDES,
    sort: 'startAt',
  });
  useRefreshWhileShown(loading, { every: 5 * 60_000 });
  const meetings = loading.value
    ? attendedMeetings(store, userId).filter(({ startAt }) => startAt && startAt > midnight)
    : [];

  if (loading.errors.length === 0 && meetings.length === 0) return null;

  return (
    <Card
      title="Upcoming Meetings"
      actions={
        <Btn size="sm" variant="ghost" aria-expanded={isExpanded} onClick={() => setExpanded(!isExpanded)}>
          {isExpanded ? 'Hide' : `Show ${meetings.length}`}
        </Btn>
      }
    >
      {isExpanded && (
        <LoadedList
          aria-label="Upcoming meetings"
          from={loading}
          items={sortBy(meetings, ({ startAt }) => startAt?.getTime())}
          empty={{ title: 'No meetings this week', isCompact: true }}
        >
          {(meeting) => <MeetingRow meeting={meeting} isOfUser />}
        </LoadedList>
      )}
    </Card>
  );
});
