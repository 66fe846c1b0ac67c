import { searchView } from '@ui/filters/search-view';
import { JobSitesScreen } from './job-sites.route';

export const SearchJobSitesView = searchView(JobSitesScreen, { title: 'Search Job Sites' });
