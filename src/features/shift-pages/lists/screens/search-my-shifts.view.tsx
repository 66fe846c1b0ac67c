import { searchView } from '@ui/filters/search-view';
import { MyShiftsScreen } from './my-shifts.route';

export const SearchMyShiftsView = searchView(MyShiftsScreen, {
  title: 'Search My Shifts',
  submitLabel: 'Go',
});
