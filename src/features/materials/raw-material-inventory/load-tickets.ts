import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import { inZone } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { uniqBy } from '@lib/lists/uniq';
import type { MaterialTransaction } from '@records/tickets/material-transaction';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const DAYS_PER_REQUEST = 7;

const TRIP_AND_TONS = [
  'material-site',
  'material-type',
  'trip',
  'trip.origin',
  'trip.destination',
  'material-unit-of-measure-quantities',
  'material-unit-of-measure-quantities.unit-of-measure',
];

export interface TicketScope {
  startOn: Day;
  endOn: Day;
  supplierId: string;
  siteId?: string;
}

/** Returns the time zone in which the days begin: the plant's, or the supplier's if all its plants are counted. */
export const zoneOfScope = (app: App, { siteId }: Pick<TicketScope, 'siteId'>): Zone =>
  zoneOf(app.use(Store).peek('material-site', siteId) ?? app.use(NavHierarchy));

const ownerFilter = ({ supplierId, siteId }: TicketScope) => ({
  'material-supplier': supplierId,
  ...(siteId && { 'material-site': siteId }),
});

/** Loads the valid tickets that have a mix design, with their raw materials. */
export function* loadMixedTickets(app: App, scope: TicketScope): Flow<MaterialTransaction[]> {
  const queryAll = app.use(QueryAll);

  const loaded = yield* queryAll.perform('material-transaction', {
    filter: {
      ...ownerFilter(scope),
      'has-material-mix-design': true,
      ...dayBounds('transaction-at', scope, zoneOfScope(app, scope)),
    },
    include: ['material-mix-design', ...TRIP_AND_TONS].join(','),
  });
  const tickets = loaded.filter((ticket) => ticket.isCounted);

  const mixes = tickets.flatMap(({ materialMixDesign }) => materialMixDesign?.mix ?? []);
  const typeIds = [...new Set(mixes.map(({ materialTypeId }) => materialTypeId))];
  yield* queryAll.byIds('material-type', typeIds);

  return tickets;
}

/** Splits the days into periods of at most a week. The server needs too long to search more days at once. */
export function weeksBetween(startOn: Day, endOn: Day, zone: Zone): [Date, Date][] {
  const end = endOfDay(endOn, zone);
  const weeks: [Date, Date][] = [];

  for (let from = startOfDay(startOn, zone); from < end;) {
    const next = inZone(from, zone).plus({ days: DAYS_PER_REQUEST }).toJSDate();
    const to = next < end ? next : end;
    weeks.push([from, to]);
    from = to;
  }
  return weeks;
}

/** Loads the valid tickets that need a mix design and have none, week by week. `onWeek` gets all tickets found so far. */
export function* loadTicketsWithoutDesign(
  app: App,
  scope: TicketScope,
  onWeek: (tickets: readonly MaterialTransaction[]) => void,
): Flow {
  let found: MaterialTransaction[] = [];
  onWeek(found);

  for (const [from, to] of weeksBetween(scope.startOn, scope.endOn, zoneOfScope(app, scope))) {
    const tickets = yield* app.use(QueryAll).perform('material-transaction', {
      filter: {
        ...ownerFilter(scope),
        missing_required_mix_design: true,
        'transaction-at-min': from.toISOString(),
        'transaction-at-max': to.toISOString(),
      },
      include: [...TRIP_AND_TONS].join(','),
    });

    // Both weeks return a ticket that lies on their border.
    found = uniqBy([...found, ...tickets.filter((ticket) => ticket.isCounted)], 'id');
    onWeek(found);
  }
}
