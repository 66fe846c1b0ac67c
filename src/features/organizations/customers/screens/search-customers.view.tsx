import { searchView } from '@ui/filters/search-view';
import { CustomersScreen } from './customers.route';

export const SearchCustomersView = searchView(CustomersScreen, {
  title: 'Search Customers',
});
