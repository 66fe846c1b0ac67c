import { searchView } from '@ui/filters/search-view';
import { TendersScreen } from '../tenders-screen';

export const SearchCustomerTendersView = searchView(TendersScreen, {
  title: 'Search Tenders',
  submitLabel: 'Go',
});
