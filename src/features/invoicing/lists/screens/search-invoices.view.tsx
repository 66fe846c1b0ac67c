import { searchView } from '@ui/filters/search-view';
import { InvoiceSearch } from '../invoice-search';

export const SearchInvoicesView = searchView(InvoiceSearch, { title: 'Search Invoices' });
