import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { requireBranchMember } from '@session/guards/guards';
import { loadReportPlans } from '../load-report-plans';

const USUAL_DAYS = 7;

export class LanesReportScreen extends Screen {
  @queryParam({ refreshModel: true, replace: true }) accessor startOn = '';
  @queryParam({ refreshModel: true, replace: true }) accessor endOn = '';

  // These narrow what has been loaded.
  @queryParam({ replace: true }) accessor materialType = '';
  @queryParam({ replace: true }) accessor materialSite = '';
  @queryParam({ replace: true }) accessor jobSite = '';

  /** The last week, unless the address says otherwise. */
  get days(): DayRange {
    const endOn = this.use(DateTimeFormatter).dayOrToday(this.endOn);

    return { startOn: validDay(this.startOn) ?? addDays(endOn, -USUAL_DAYS), endOn };
  }

  get dayFilter() {
    return { 'start-on-min': this.days.startOn, 'start-on-max': this.days.endOn };
  }

  readonly setDateRange = ({ startOn, endOn }: DayRange): void => {
    this.startOn = startOn;
    this.endOn = endOn;
  };
}

export class BranchLanesRoute extends Route {
  override screen = this.screenState(LanesReportScreen);
  override behaviours = [requireBranchMember()];

  override modelTask = modelTask(this, function* () {
    return yield* loadReportPlans(this.use(QueryAll), {
      broker: this.param('branch_id'),
      ...this.screen.dayFilter,
    });
  });
}

export class ProjectLanesRoute extends Route {
  override screen = this.screenState(LanesReportScreen);

  override modelTask = modelTask(this, function* () {
    return yield* loadReportPlans(this.use(QueryAll), {
      project: this.param('project_id'),
      ...this.screen.dayFilter,
    });
  });
}
