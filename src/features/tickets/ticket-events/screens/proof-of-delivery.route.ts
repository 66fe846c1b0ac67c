import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays, type Day, validDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { UserSourcedPlan } from '@records/user-sourced-tickets/user-sourced-haul';
import { hideSidebar } from '@session/layout/sidebar';
import { CustomerRoute } from '@session/perspectives/customer-route';

const DAYS_BACK = 7;
const RELOADS = { refreshModel: true, replace: true };

export class ProofOfDeliveryScreen extends Screen {
  @queryParam({ ...RELOADS, as: 'start-on' }) accessor startOn = '';
  @queryParam({ ...RELOADS, as: 'end-on' }) accessor endOn = '';
  @queryParam({ replace: true }) accessor selectedPlanId = '';

  /** The last week, until other days are chosen. */
  get days(): { startOn: Day; endOn: Day } {
    const endOn = this.use(DateTimeFormatter).dayOrToday(this.endOn);
    return { startOn: validDay(this.startOn) ?? addDays(endOn, -DAYS_BACK), endOn };
  }
}

/** Loads the plans to choose from. */
export class ProofOfDeliveryRoute extends Route {
  override screen = this.screenState(ProofOfDeliveryScreen);
  override behaviours = [hideSidebar()];

  override modelTask = modelTask(this, function* (): Flow<readonly UserSourcedPlan[]> {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();
    const { startOn, endOn } = this.screen.days;

    return yield* this.use(QueryAll).perform('user-sourced-material-transaction.job-production-plan', {
      filter: {
        customer: customer.id,
        status: 'approved,complete',
        'start-on-min': startOn,
        'start-on-max': endOn,
      },
      sort: '-start-on',
    });
  });
}
