import { routeView } from '@core/router/route-view';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { LoadedItems } from '@ui/states/loaded-items';
import { UserCalendar } from '../calendar/user-calendar';
import { UserPage } from '../user-page';
import { CalendarRoute } from './calendar.route';

export const CalendarView = routeView(CalendarRoute, ({ screen, modelTask }) => (
  <UserPage
    title="Calendar"
    icon="calendar"
    width="full"
    toolbar={
      <DateRangeFilter label="Dates" isLabelHidden value={screen.range} onChange={screen.setDateRange} />
    }
  >
    {() => (
      <LoadedItems
        from={modelTask}
        empty={{
          icon: 'calendar',
          title: 'Nothing in these days',
          description: 'Shifts, plans, meetings and action items show here.',
        }}
      >
        {(entries) => <UserCalendar entries={entries} {...screen.range} />}
      </LoadedItems>
    )}
  </UserPage>
));
