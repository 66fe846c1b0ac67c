import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { addDays, endOfDay, isValidIsoDate, startOfDay } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { requireBranchMember } from '@session/guards/guards';
import { ASSIGNMENTS_QUERY } from '../shift-assignment';

const DAYS_BACK = 7;
const RELOADS = { refreshModel: true, replace: true };

export class LinkRequestsScreen extends Screen<LinkRequestsRoute> {
  @queryParam(RELOADS) accessor startOn = addDays(this.use(DateTimeFormatter).today(), -DAYS_BACK);
  @queryParam(RELOADS) accessor endOn = this.use(DateTimeFormatter).today();
  @queryParam(RELOADS) accessor status = 'unprocessed';
}

/** Of the branch in view; in the administrators' monitor, of all branches. */
export class LinkRequestsRoute extends Route {
  override screen = this.screenState(LinkRequestsScreen);
  override behaviours = [requireBranchMember()];

  override modelTask = pagedModelTask(this, 'material-transaction-shift-assignment', () => {
    const { startOn, endOn, status } = this.screen;
    const { timeZoneId } = this.use(Clock);

    return {
      ...ASSIGNMENTS_QUERY,
      filter: {
        broker: this.branchId,
        'enable-link-invoiced': true,
        'is-processed': status === 'all' ? undefined : status === 'processed',
        'created-at-min': isValidIsoDate(startOn) ? startOfDay(startOn, timeZoneId) : undefined,
        'created-at-max': isValidIsoDate(endOn) ? endOfDay(endOn, timeZoneId) : undefined,
      },
    };
  });

  get branchId(): string | undefined {
    return this.params.branch_id;
  }
}
