import { searchView } from '@ui/filters/search-view';
import { SuppliersScreen } from './suppliers.route';

export const SearchSuppliersView = searchView(SuppliersScreen, {
  title: 'Search Material Suppliers',
  submitLabel: 'Go',
});
