import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { TicketLoader } from '@features/ticket-checks/review/ticket-loader';
import type { Day } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { maxWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';

class TicketDirectionsScreen extends Screen {
  /** Empty for today. */
  @queryParam({ refreshModel: true, replace: true }) accessor startOn = '';
  /** "outbound" or "inbound", as the material sites see it. Empty for both. */
  @queryParam({ replace: true }) accessor materialTransactionDirection = '';

  get day(): Day {
    return this.use(NavHierarchy).dayOrToday(this.startOn);
  }

  readonly showDay = (day: Day): void => {
    this.startOn = this.use(NavHierarchy).unlessToday(day, this.startOn);
  };
}

/** Lists a day's tickets of the branch. */
export class TicketDirectionsRoute extends Route {
  override screen = this.screenState(TicketDirectionsScreen);
  override behaviours = [maxWidth(3000)];

  override modelTask = modelTask(this, function* (): Flow<readonly UserSourcedTicket[]> {
    // The day begins at midnight in the branch's time zone, so the branch must be loaded.
    yield* this.enclosing(BranchRoute).modelTask.wait();
    const { day } = this.screen;

    return yield* this.use(TicketLoader).query({
      broker: this.param('branch_id'),
      status: 'all live',
      ...dayBounds('transaction-at', { startOn: day, endOn: day }, this.use(NavHierarchy).timeZoneId),
    });
  });
}
