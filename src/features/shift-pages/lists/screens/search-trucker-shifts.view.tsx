import { searchView } from '@ui/filters/search-view';
import { TruckerShiftsScreen } from './trucker-shifts.route';

export const SearchTruckerShiftsView = searchView(TruckerShiftsScreen, {
  title: 'Search Shifts',
  submitLabel: 'Go',
});
