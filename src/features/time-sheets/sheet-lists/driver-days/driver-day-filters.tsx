import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';

export const DAY_FILTERS = {
  startOn: filters.dayRange({ label: 'Dates', isLeading: true, end: 'endOn', blankLabel: 'Past week' }),
  endOn: filters.day(),
};

export const DRIVER_FILTER: Filter = {
  label: 'Driver',
  input: (props, { screen }) => <DriverPicker {...props} truckerId={screen.params.trucker_id} />,
};
