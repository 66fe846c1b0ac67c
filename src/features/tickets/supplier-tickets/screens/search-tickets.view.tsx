import { searchView } from '@ui/filters/search-view';
import { SupplierTicketsScreen } from './supplier-tickets.route';

export const SearchTicketsView = searchView(SupplierTicketsScreen, { title: 'Search Tickets' });
