import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { dayBounds } from '@lib/dates/day-ranges';
import { sortByDescending } from '@lib/lists/sort-by';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class SiteEventsScreen extends reportScreen(PAST_WEEK) {}

export class SiteEventsRoute extends Route {
  override screen = this.screenState(SiteEventsScreen);

  /** Loads the branch's trucks first, because an event names only its truck and not its branch. */
  override modelTask = modelTask(this, function* () {
    const queryAll = this.use(QueryAll);

    const trucks = yield* queryAll.perform('digital-fleet-truck', {
      filter: { broker: this.param('branch_id') },
    });
    const numbers = new Map(trucks.map(({ truckId, truckNumber }) => [truckId, truckNumber]));
    if (numbers.size === 0) return [];

    // The days begin at midnight in the branch's time zone, so the branch must be loaded.
    yield* this.enclosing(BranchRoute).modelTask.wait();

    const events = yield* queryAll.perform('digital-fleet-event', {
      filter: {
        'truck-id': [...numbers.keys()].join(','),
        ...dayBounds('event-at', this.screen.period, this.use(NavHierarchy).branchTimeZoneId),
      },
    });

    return sortByDescending(events, 'eventAt').map(({ id, eventAt, eventName, truckId }) => ({
      id,
      eventAt,
      eventName,
      truck: numbers.get(truckId) ?? truckId,
    }));
  });
}
