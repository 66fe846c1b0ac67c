import type { Behaviour } from '@core/router/behaviour';
import { pageTitle } from '@session/layout/title-bar';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { TicketRoute } from './ticket.route';

export class SupplierTicketRoute extends TicketRoute {
  override behaviours: Behaviour[] = [pageTitle(() => `#${this.param('material_transaction_id')}`)];
  readonly listing = `${MATERIAL_SUPPLIER}.material-transactions` as const;
}
