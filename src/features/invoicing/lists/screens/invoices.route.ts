import { Route } from '@core/router/route';
import { requireBranchMember, requireTruckerManager } from '@session/guards/guards';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

/** A customer's invoices are open to all who get as far as the customer. */
export class InvoicesRoute extends Route {
  override behaviours = this.routeName.startsWith(`${CUSTOMER}.`)
    ? []
    : [this.routeName.startsWith(`${TRUCKER}.`) ? requireTruckerManager() : requireBranchMember()];
}
