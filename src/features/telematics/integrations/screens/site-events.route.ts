import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { dayBounds } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class SiteEventsScreen extends reportScreen(PAST_WEEK) {}

export class SiteEventsRoute extends Route {
  override screen = this.screenState(SiteEventsScreen);

  /** An event names its truck, and only the truck names the branch. */
  override modelTask = modelTask(this, function* () {
    const queryAll = this.use(QueryAll);

    const trucks = yield* queryAll.perform('digital-fleet-truck', {
      filter: { broker: this.param('branch_id') },
    });
    const numbers = new Map(trucks.map(({ truckId, truckNumber }) => [truckId, truckNumber]));
    if (numbers.size === 0) return [];

    const events = yield* queryAll.perform('digital-fleet-event', {
      filter: {
        'truck-id': [...numbers.keys()].join(','),
        ...dayBounds('event-at', this.screen.period, readersZone(this.use(Clock))),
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
