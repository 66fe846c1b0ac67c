import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { firstDayOf, lastDayOf, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { sortBy } from '@lib/lists/sort-by';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { SUMMARIES, type SummaryBy } from '../cancellation-summaries';

export class CancellationsReportScreen extends Screen {
  @queryParam({ refreshModel: true, replace: true }) accessor startDate = '';
  @queryParam({ refreshModel: true, replace: true }) accessor endDate = '';
  @queryParam({ replace: true }) accessor summaryBy = 'Reason';

  /** The current year, unless the address says otherwise. */
  get days(): DayRange {
    const today = this.use(DateTimeFormatter).today();

    return {
      startOn: validDay(this.startDate) ?? firstDayOf('year', today),
      endOn: validDay(this.endDate) ?? lastDayOf('year', today),
    };
  }

  get summary(): SummaryBy {
    return Object.hasOwn(SUMMARIES, this.summaryBy) ? (this.summaryBy as SummaryBy) : 'Reason';
  }

  readonly setDays = ({ startOn, endOn }: DayRange): void => {
    this.startDate = startOn;
    this.endDate = endOn;
  };
}

export class CancellationsReportRoute extends Route {
  override screen = this.screenState(CancellationsReportScreen);

  override modelTask = modelTask(this, function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();
    const { startOn, endOn } = this.screen.days;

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
