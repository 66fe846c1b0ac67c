import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { addToDay } from '@lib/dates/day';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { loadSummary } from '@records/summaries/load-summary';
import { THIS_YEAR } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

class ContractorTonsScreen extends reportScreen({
  ...THIS_YEAR,
  default(today, loneEnd = today) {
    const yearAgo = addToDay(today, { years: -1 });

    return { startOn: yearAgo, endOn: loneEnd < yearAgo ? yearAgo : today };
  },
  as: ['startDate', 'endDate'],
}) {}

export class ContractorTonsRoute extends Route {
  override screen = this.screenState(ContractorTonsScreen);

  override modelTask = modelTask(this, () =>
    loadSummary(this, 'job-production-plan-summary', {
      ...this.screen.period,
      groupBy: ['contractor', 'is_contractor_not_default'],
      filters: { is_tons: true, status: APPROVED_STATUSES.text, customer: this.param('customer_id') },
    }),
  );
}
