import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import { addDays, type Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';

/** The days that the lists show if the user has chosen none. */
export const pastWeek = (today: Day): DayRange => ({ startOn: addDays(today, -7), endOn: today });

export const DAY_FILTERS = {
  startOn: filters.dayRange({
    label: 'Dates',
    isLeading: true,
    end: 'endOn',
    blankDays: (screen) => ({ label: 'Past week', ...pastWeek(screen.use(NavHierarchy).today) }),
  }),
  endOn: filters.day(),
};

export const DRIVER_FILTER: Filter = {
  label: 'Driver',
  input: (props, { screen }) => <DriverPicker {...props} truckerId={screen.params.trucker_id} />,
};
