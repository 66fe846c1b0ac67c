import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { CustomerRoute } from '@session/perspectives/customer-route';

export class NewPlanScreen extends Screen {
  @queryParam({ as: 'selectedJobSiteId' }) accessor selectedJobSiteId = '';
  @queryParam({ as: 'isTemplate' }) accessor isTemplate = false;
  @queryParam({ as: 'projectId' }) accessor projectId = '';
  @queryParam({ as: 'startOn' }) accessor startOn = '';
}

export class NewPlanRoute extends Route {
  override screen = this.screenState(NewPlanScreen);

  override modelTask = modelTask(this, () => this.enclosing(CustomerRoute).modelTask.wait());

  /** Clears the address, so that the next new plan does not begin with the values of this one. */
  override deactivate(): void {
    this.screen.resetQuery();
  }
}
