import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import type { UserSourcedPlan } from '@records/user-sourced-tickets/user-sourced-haul';
import { hideSidebar } from '@session/layout/sidebar';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class ProofOfDeliveryScreen extends reportScreen({
  ...PAST_WEEK,
  as: ['start-on', 'end-on'],
  label: 'Plans starting',
}) {
  @queryParam({ replace: true }) accessor selectedPlanId = '';
}

/** Loads the plans to choose from. */
export class ProofOfDeliveryRoute extends Route {
  override screen = this.screenState(ProofOfDeliveryScreen);
  override behaviours = [hideSidebar()];

  override modelTask = modelTask(this, function* (): Flow<readonly UserSourcedPlan[]> {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();
    const { startOn, endOn } = this.screen.period;

    return yield* this.use(QueryAll).perform('user-sourced-material-transaction.job-production-plan', {
      filter: {
        customer: customer.id,
        status: APPROVED_STATUSES.text,
        'start-on-min': startOn,
        'start-on-max': endOn,
      },
      sort: '-start-on',
    });
  });
}
