import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedItems } from '@ui/states/loaded-items';
import { UserCalendar } from '../calendar/user-calendar';
import { UserPage } from '../user-page';
import { CalendarRoute } from './calendar.route';

export const CalendarView = routeView(CalendarRoute, ({ screen, modelTask }) => {
  // A driver's phone may open with this page in the morning, after the office has moved a shift in the evening.
  useRefreshWhileShown(modelTask, { every: 5 * 60_000 });

  return (
    <UserPage title="Calendar" icon="calendar" width="full" toolbar={<ListFilters screen={screen} />}>
      {() => (
        <LoadedItems
          from={modelTask}
          empty={{
            icon: 'calendar',
            title: 'Nothing in these days',
            description: 'Shifts, plans, meetings and action items show here.',
          }}
        >
          {(entries) => <UserCalendar entries={entries} {...screen.period} />}
        </LoadedItems>
      )}
    </UserPage>
  );
});
