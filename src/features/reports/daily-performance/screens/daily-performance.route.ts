import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { addDays, type Day, validDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { loadSummary } from '@records/summaries/load-summary';

const PLAN_LEVELS = [
  'job_production_plan',
  'job_number',
  'job_name',
  'planner',
  'is_contractor_not_default',
  'contractor',
  'status',
  'material_type_ultimate_parent_qualified_names',
];

export class DailyPerformanceScreen extends Screen {
  /** The day of the report. It is blank for yesterday, so that a page which stays open changes to the new day at midnight. */
  @queryParam({ refreshModel: true, replace: true }) accessor startDate = '';

  get day(): Day {
    return validDay(this.startDate) ?? this.yesterday;
  }

  readonly showDay = (day: Day): void => {
    this.startDate = this.startDate && day === this.yesterday ? '' : day;
  };

  private get yesterday(): Day {
    return addDays(this.use(DateTimeFormatter).readersToday(), -1);
  }
}

export class DailyPerformanceRoute extends Route {
  override screen = this.screenState(DailyPerformanceScreen);

  override modelTask = modelTask(this, function* () {
    const organization = monitoredFilter(this.params);
    const { day } = this.screen;

    const table = yield* loadSummary(this, 'job-production-plan-summary', {
      startOn: day,
      endOn: day,
      groupBy: organization.customer ? PLAN_LEVELS : ['customer', ...PLAN_LEVELS],
      filters: { ...organization, status: APPROVED_STATUSES.text },
    });
    return { day, table };
  });
}
