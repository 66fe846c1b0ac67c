import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { metaQuery } from '@data/server/meta-query';
import { addDays, type Day, endOfDay, startOfDay, validDay } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { requireBranchMember } from '@session/guards/guards';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { UnmatchedRawTicket, UnmatchedTicket } from '../records/unmatching-management';

const DAYS_BACK = 7;
const RELOADS = { refreshModel: true, replace: true };

export const rawTicketOf = ({ source }: UnmatchedTicket) =>
  source instanceof UnmatchedRawTicket ? source : undefined;

export class UnmatchedTicketsScreen extends Screen<UnmatchedTicketsRoute> {
  @queryParam(RELOADS) accessor startOn = '';
  @queryParam(RELOADS) accessor endOn = '';
  @queryParam({ replace: true }) accessor rawHaulerType = '';

  /** The last week, until other days are chosen. */
  get days(): { startOn: Day; endOn: Day } {
    const endOn = this.use(DateTimeFormatter).dayOrToday(this.endOn);
    return { startOn: validDay(this.startOn) ?? addDays(endOn, -DAYS_BACK), endOn };
  }
}

export class UnmatchedTicketsRoute extends Route {
  override screen = this.screenState(UnmatchedTicketsScreen);
  override behaviours = [requireBranchMember()];

  override modelTask = modelTask(this, function* (): Flow<readonly UnmatchedTicket[]> {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();
    const zone = this.use(NavHierarchy).timeZoneId ?? this.use(Clock).timeZoneId;
    const { startOn, endOn } = this.screen.days;

    return yield* this.use(QueryAll).perform('unmatching-management.material-transaction', {
      filter: {
        broker: branch.id,
        status: 'unmatched',
        'transaction-at-min': startOfDay(startOn, zone),
        'transaction-at-max': endOfDay(endOn, zone),
      },
      include: 'material-supplier.broker,material-site,material-unit-of-measure-quantities,source',
      meta: metaQuery('material-transaction', 'material_type_display_name'),
      sort: 'transaction-at',
    });
  });
}
