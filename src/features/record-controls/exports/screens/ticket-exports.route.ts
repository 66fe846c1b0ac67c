import { Route } from '@core/router/route';
import { requireBranchMemberOrActualAdmin } from '@session/guards/guards';

export class TicketExportsRoute extends Route {
  override behaviours = [requireBranchMemberOrActualAdmin()];
}
