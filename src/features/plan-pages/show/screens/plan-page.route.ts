import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { PLAN_SHOW_QUERY } from '@features/plans/frame/plan-show-query';

const REFRESH_INTERVAL = 60_000;

const TICKETS_QUERY = {
  include:
    'material-transactions,material-transactions.material-unit-of-measure-quantities,material-transactions.material-unit-of-measure-quantities.unit-of-measure',
  meta: {
    job_production_plan_trailer_classification: 'trailer_classification_equivalents',
    job_production_plan: 'version_changes,current_user_can_update',
    job_schedule_shift: 'lineup_statuses,accepted_shift_assignment,time_card_status',
  },
};

export class PlanPageScreen extends Screen<PlanPageRoute> {
  @queryParam({ replace: true }) accessor openCards = 'job_info_section,materials_section';
  @queryParam({ replace: true }) accessor selectedShiftsView = 'planned';
  @queryParam({ replace: true }) accessor selectedMaterialTransactionsView = 'trucks';
  @queryParam({ replace: true }) accessor selectedFinancialsView = 'estimates';
}

export class PlanPageRoute extends Route {
  override screen = this.screenState(PlanPageScreen);

  /** Loads the plan's tickets. The page does not wait for them. */
  override modelTask = modelTask(this, function* (): Flow<RecordOf<'job-production-plan'>> {
    return yield* this.reloadPlan(TICKETS_QUERY);
  });

  override activate(): void {
    startPoll(this, { every: REFRESH_INTERVAL }, () =>
      this.reloadPlan({ ...TICKETS_QUERY, include: `${PLAN_SHOW_QUERY.include},${TICKETS_QUERY.include}` }),
    );
  }

  private reloadPlan(query: typeof TICKETS_QUERY) {
    return this.use(Store).find('job-production-plan', this.param('job_production_plan_id'), {
      ...query,
      reload: true,
    });
  }
}
