import { searchView } from '@ui/filters/search-view';
import { BatchListScreen } from './batch-list.route';

export const SearchBatchesView = searchView(BatchListScreen, { title: 'Search Invoice Batches' });
