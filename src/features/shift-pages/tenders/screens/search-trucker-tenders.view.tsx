import { searchView } from '@ui/filters/search-view';
import { TendersScreen } from '../tenders-screen';

export const SearchTruckerTendersView = searchView(TendersScreen, {
  title: 'Search Tenders',
  submitLabel: 'Go',
});
