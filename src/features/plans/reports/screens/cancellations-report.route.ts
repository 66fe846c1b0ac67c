import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { firstDayOf, lastDayOf } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { reportScreen } from '@ui/reports/report-screen';
import { SUMMARIES, type SummaryBy } from '../cancellation-summaries';

export class CancellationsReportScreen extends reportScreen({
  default: (today) => ({ startOn: firstDayOf('year', today), endOn: lastDayOf('year', today) }),
  as: ['startDate', 'endDate'],
  label: 'Plan days',
}) {
  @queryParam({ replace: true }) accessor summaryBy = 'Reason';

  get summary(): SummaryBy {
    return Object.hasOwn(SUMMARIES, this.summaryBy) ? (this.summaryBy as SummaryBy) : 'Reason';
  }
}

export class CancellationsReportRoute extends Route {
  override screen = this.screenState(CancellationsReportScreen);

  override modelTask = modelTask(this, function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();
    const { startOn, endOn } = this.screen.period;

    const cancellations = yield* this.use(QueryAll).perform(
      'cancellations-report.job-production-plan-status-change',
      {
        filter: {
          status: 'cancelled',
          customer: customer.id,
          'start-on-min': startOn,
          'start-on-max': endOn,
        },
        include: [
          'job-production-plan-cancellation-reason-type',
          'changed-by',
          { 'job-production-plan': ['project', 'planner'] },
        ],
      },
    );

    return sortBy(cancellations, (change) => change.jobProductionPlan?.startOn);
  });
}
