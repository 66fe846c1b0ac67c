import { searchView } from '@ui/filters/search-view';
import { AllTruckersScreen } from './all-truckers.route';

export const SearchAllTruckersView = searchView(AllTruckersScreen, {
  title: 'Search Truckers',
  submitLabel: 'Save',
});
