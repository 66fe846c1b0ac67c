import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { metaQuery } from '@data/server/meta-query';
import { dayBounds } from '@lib/dates/day-ranges';
import type { Zone } from '@lib/dates/zone';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import type { FilterHost } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { keyOptions } from '@ui/selects/option';
import { UnmatchedRawTicket, type UnmatchedTicket } from '../records/unmatching-management';

export const rawTicketOf = ({ source }: UnmatchedTicket) =>
  source instanceof UnmatchedRawTicket ? source : undefined;

const asWritten = (text: string) => text;

/** The hauler types that occur among the loaded tickets. */
function haulerTypesOf({ route }: FilterHost): string[] {
  const tickets = route instanceof UnmatchedTicketsRoute ? (route.modelTask.value ?? []) : [];

  return uniq(compact(tickets.map((ticket) => rawTicketOf(ticket)?.haulerType)));
}

class UnmatchedTicketsScreen extends reportScreen(
  { ...PAST_WEEK, label: 'Loaded' },
  {
    rawHaulerType: filters.choice({
      label: 'Hauler type',
      as: 'rawHaulerType',
      isLocal: true,
      sentAs: false,
      selectedLabel: asWritten,
      options: (screen) => keyOptions(haulerTypesOf(screen), asWritten),
    }),
  },
) {}

export class UnmatchedTicketsRoute extends Route {
  override screen = this.screenState(UnmatchedTicketsScreen);

  override modelTask = modelTask(this, function* (): Flow<readonly UnmatchedTicket[]> {
    // The days begin at midnight in the branch's time zone, so the branch must be loaded.
    yield* this.enclosing(BranchRoute).modelTask.wait();

    const tickets = yield* this.use(QueryAll).perform('unmatching-management.material-transaction', {
      filter: {
        ...this.scope,
        ...dayBounds('transaction-at', this.screen.period, this.zone),
      },
      include:
        'material-supplier.broker,material-site,material-unit-of-measure-quantities.unit-of-measure,source',
      meta: metaQuery('material-transaction', 'material_type_display_name'),
      sort: 'transaction-at',
    });

    // The load of a voided ticket would not count on any shift.
    return tickets.filter(({ isVoided }) => !isVoided);
  });

  get scope() {
    return { broker: this.param('branch_id'), status: 'unmatched' };
  }

  get zone(): Zone {
    return this.use(NavHierarchy).timeZoneId;
  }
}
