import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { loadReportPlans } from '../load-report-plans';

export class LanesReportScreen extends reportScreen(PAST_WEEK) {
  // These narrow what has been loaded.
  @queryParam({ replace: true }) accessor materialType = '';
  @queryParam({ replace: true }) accessor materialSite = '';
  @queryParam({ replace: true }) accessor jobSite = '';

  get dayFilter() {
    return { 'start-on-min': this.period.startOn, 'start-on-max': this.period.endOn };
  }
}

export class BranchLanesRoute extends Route {
  override screen = this.screenState(LanesReportScreen);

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
