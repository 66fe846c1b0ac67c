import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { addDays } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

const KEPT = { replace: true };
const MOST_DAYS = 60;

/** The switches are "yes" or "no" in the address. */
export class OutlookScreen extends Screen {
  @queryParam(KEPT) accessor plusDays = 3;
  @queryParam(KEPT) accessor showDay = 'yes';
  @queryParam(KEPT) accessor showNight = 'yes';
  @queryParam(KEPT) accessor showTotal = 'yes';
  @queryParam(KEPT) accessor approvedOnly = 'no';
  @queryParam(KEPT) accessor assignedOnly = 'no';

  get startOn(): string {
    return this.use(DateTimeFormatter).today();
  }

  get endOn(): string {
    const days = Math.trunc(Number(this.plusDays)) || 0;

    return addDays(this.startOn, Math.min(Math.max(days, 0), MOST_DAYS));
  }
}

export class OutlookRoute extends Route {
  override screen = this.screenState(OutlookScreen);
}
