import { searchView } from '@ui/filters/search-view';
import { TruckersScreen } from './truckers.route';

export const SearchTruckersView = searchView(TruckersScreen, {
  title: 'Search Truckers',
});
