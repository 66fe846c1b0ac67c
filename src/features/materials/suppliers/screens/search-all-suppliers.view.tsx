import { searchView } from '@ui/filters/search-view';
import { AllSuppliersScreen } from './suppliers.route';

export const SearchAllSuppliersView = searchView(AllSuppliersScreen, {
  title: 'Search Material Suppliers',
  submitLabel: 'Save',
});
