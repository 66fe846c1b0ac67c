import { searchView } from '@ui/filters/search-view';
import { UsersScreen } from './users.route';

export const SearchUsersView = searchView(UsersScreen, { title: 'Search Users' });
