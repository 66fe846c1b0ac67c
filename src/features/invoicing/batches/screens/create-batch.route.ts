import { Route } from '@core/router/route';
import { requireCustomerManager } from '@session/guards/guards';
import { CUSTOMER } from '@session/navigation/perspectives';

/** Under a branch, the invoices' own guard is enough. */
export class CreateBatchRoute extends Route {
  override behaviours = this.routeName.startsWith(`${CUSTOMER}.`) ? [requireCustomerManager()] : [];
}
