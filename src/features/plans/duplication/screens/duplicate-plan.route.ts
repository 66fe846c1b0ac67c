import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { addDays } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { DuplicationDefaults } from '../duplication-defaults';

export class DuplicatePlanScreen extends Screen {
  @queryParam({ as: 'selected-template-id', replace: true }) accessor selectedTemplateId = '';
}

export class DuplicatePlanRoute extends Route {
  override screen = this.screenState(DuplicatePlanScreen);

  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    yield* this.enclosing(BranchRoute).modelTask.wait();
    yield* this.enclosing(CustomerRoute).modelTask.wait();

    const today = this.use(DateTimeFormatter).today(this.use(NavHierarchy).planningTimeZoneId);

    return this.use(DuplicationDefaults).newCopy(addDays(today, 1));
  });
}
