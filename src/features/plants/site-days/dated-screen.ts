import { queryParam, Screen } from '@core/router/screen';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** A page that shows one day. Without a day in its address, it shows today. */
export abstract class DayScreen extends Screen {
  abstract accessor selectedDate: string;

  get day(): Day {
    return this.use(NavHierarchy).dayOrToday(this.selectedDate);
  }

  readonly showDay = (day: Day): void => {
    this.selectedDate = this.use(NavHierarchy).unlessToday(day, this.selectedDate);
  };
}

export class DatedScreen extends DayScreen {
  @queryParam({ as: 'selected-date', replace: true }) accessor selectedDate = '';
}

/** The page of one site. Its address has the parameter `selectedDate` where other pages have `selected-date`. */
export class SiteInfoScreen extends DayScreen {
  @queryParam({ replace: true }) accessor selectedDate = '';
}
