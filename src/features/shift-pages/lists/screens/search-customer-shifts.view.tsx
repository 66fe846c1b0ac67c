import { searchView } from '@ui/filters/search-view';
import { CustomerShiftsScreen } from './customer-shifts.route';

export const SearchCustomerShiftsView = searchView(CustomerShiftsScreen, {
  title: 'Search Shifts',
  submitLabel: 'Go',
});
