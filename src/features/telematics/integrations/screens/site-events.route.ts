import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { dayBounds } from '@lib/dates/day-ranges';
import { chunk } from '@lib/lists/chunk';
import { sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

/** Keeps the address of a request for a large fleet well within what servers accept. */
const TRUCKS_PER_REQUEST = 100;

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
    const bounds = dayBounds('event-at', this.screen.period, this.use(Clock).timeZoneId);

    const events = [];
    for (const ids of chunk([...numbers.keys()], TRUCKS_PER_REQUEST))
      events.push(
        ...(yield* queryAll.perform('digital-fleet-event', {
          filter: { 'truck-id': ids.join(','), ...bounds },
          sort: '-event-at',
        })),
      );

    return sortByDescending(events, 'eventAt').map(({ id, eventAt, eventName, truckId }) => ({
      id,
      eventAt,
      eventName,
      truck: numbers.get(truckId) ?? truckId,
    }));
  });
}
