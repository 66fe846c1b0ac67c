import { searchView } from '@ui/filters/search-view';
import { DevelopersScreen } from './developers.route';

export const SearchDevelopersView = searchView(DevelopersScreen, { title: 'Search Developers' });
