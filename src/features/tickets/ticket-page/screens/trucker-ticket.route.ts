import type { Behaviour } from '@core/router/behaviour';
import { pageTitle } from '@session/layout/title-bar';
import { TRUCKER } from '@session/navigation/perspectives';
import { TicketRoute } from './ticket.route';

export class TruckerTicketRoute extends TicketRoute {
  override behaviours: Behaviour[] = [pageTitle('Ticket')];
  readonly listing = `${TRUCKER}.shifts.show` as const;
}
