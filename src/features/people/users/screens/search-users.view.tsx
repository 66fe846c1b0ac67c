import { requireAdmin } from '@session/guards/guards';
import { searchView } from '@ui/filters/search-view';
import { UsersScreen } from './users.route';

export const SearchUsersView = searchView(UsersScreen, {
  title: 'Search Users',
  behaviours: [requireAdmin()],
});
