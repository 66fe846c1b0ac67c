import { searchView } from '@ui/filters/search-view';
import { RundownScreen } from './rundown.route';

export const SearchRundownView = searchView(RundownScreen, { title: 'Search the Rundown' });
