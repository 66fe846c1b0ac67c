import { InvoiceSearch } from '@features/invoicing/lists/invoice-search';
import { searchView } from '@ui/filters/search-view';

export const SearchBatchableInvoicesView = searchView(InvoiceSearch, { title: 'Search Invoices to Batch' });
