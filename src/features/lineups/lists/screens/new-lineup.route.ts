import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { addDays, isValidIsoDate, validDay } from '@lib/dates/day';
import { dayPartOfHour } from '@lib/dates/day-parts';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';

const HOUR = /^([01]?\d|2[0-3])$/;

class NewLineupScreen extends Screen {
  @queryParam({ refreshModel: true }) accessor date = '';
  @queryParam({ refreshModel: true }) accessor hour = '';
}

export class NewLineupRoute extends Route {
  override screen = this.screenState(NewLineupScreen);
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    yield* this.enclosing(BranchRoute).modelTask.wait();

    const { date, hour } = this.screen;
    const { branchTimeZoneId: zone } = this.use(NavHierarchy);
    // On the branch's page, the user chooses the customer.
    const lineup = this.use(Store).create('lineup', { customerId: this.params.customer_id });

    lineup.date = validDay(date) ?? addDays(this.use(DateTimeFormatter).today(zone), 1);
    if (isValidIsoDate(date) && HOUR.test(hour)) lineup.timeLabel = dayPartOfHour(Number(hour));

    return lineup;
  });
}
