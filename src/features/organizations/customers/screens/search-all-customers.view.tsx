import { searchView } from '@ui/filters/search-view';
import { AllCustomersScreen } from './all-customers.route';

export const SearchAllCustomersView = searchView(AllCustomersScreen, {
  title: 'Search Customers',
  submitLabel: 'Save',
});
