import { Route } from '@core/router/route';
import { InvoiceSearch } from '../invoice-search';

export class BranchInvoicesRoute extends Route {
  override screen = this.screenState(InvoiceSearch);
}
