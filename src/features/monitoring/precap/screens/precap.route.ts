import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { addDays } from '@lib/dates/day';
import { STANDING_STATUSES } from '@records/plans/status/plan-statuses';
import { filters } from '@ui/filters/filters';
import type { Period } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { GROUPINGS } from '../groupings';

const NEXT_WEEK = {
  default: (today) => ({ startOn: today, endOn: addDays(today, 7) }),
  offersSingleDay: true,
} satisfies Period;

export class PrecapScreen extends reportScreen(NEXT_WEEK, {
  groupBy: filters.choice({
    label: 'Group by',
    default: 'material',
    options: Object.entries(GROUPINGS).map(([value, { label }]) => ({ value, label })),
    isClearable: false,
    isStanding: true,
    isLocal: true,
    sentAs: false,
  }),
}) {}

export class PrecapRoute extends Route {
  override screen = this.screenState(PrecapScreen);

  override modelTask = modelTask(this, function* () {
    const { startOn, endOn } = this.screen.period;
    const planIds = yield* this.use(Fetch).idsForFilter('job-production-plan', {
      broker: this.param('branch_id'),
      'start-on-min': startOn,
      'start-on-max': endOn,
      status: STANDING_STATUSES.text,
    });

    return yield* this.use(QueryAll).perform('precap.job-production-plan-material-type', {
      ids: { 'job-production-plan': planIds },
      include:
        'job-production-plan.customer,job-production-plan.project.project-manager,job-production-plan.planner,material-type,unit-of-measure,material-site.material-supplier',
      meta: { job_production_plan: 'contacts' },
    });
  });
}
