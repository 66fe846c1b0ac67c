import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { addDays } from '@lib/dates/day';
import { clamp } from '@lib/numbers/arithmetic';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const REPLACES_ADDRESS = { replace: true };
const MOST_DAYS = 366;

/** The settings of the page. The address has "yes" or "no" for each switch. */
export class OutlookScreen extends Screen {
  @queryParam(REPLACES_ADDRESS) accessor plusDays = 3;
  @queryParam(REPLACES_ADDRESS) accessor showDay = 'yes';
  @queryParam(REPLACES_ADDRESS) accessor showNight = 'yes';
  @queryParam(REPLACES_ADDRESS) accessor showTotal = 'yes';
  @queryParam(REPLACES_ADDRESS) accessor approvedOnly = 'no';
  @queryParam(REPLACES_ADDRESS) accessor assignedOnly = 'no';

  get startOn(): string {
    return this.use(NavHierarchy).today;
  }

  /** The number of days after today. It is limited, because an address may have any number. */
  get daysAhead(): number {
    return clamp(Math.trunc(Number(this.plusDays)) || 0, 0, MOST_DAYS);
  }

  get endOn(): string {
    return addDays(this.startOn, this.daysAhead);
  }
}

export class OutlookRoute extends Route {
  override screen = this.screenState(OutlookScreen);
}
