import { queryParam, Screen } from '@core/router/screen';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** A screen of one day: today, unless the address names another. */
export abstract class DayScreen extends Screen {
  abstract accessor selectedDate: string;

  get day(): Day {
    return this.use(NavHierarchy).dayOrToday(this.selectedDate);
  }

  readonly showDay = (day: Day): void => {
    this.selectedDate = this.use(NavHierarchy).unlessToday(day);
  };
}

export class DatedScreen extends DayScreen {
  @queryParam({ as: 'selected-date', replace: true }) accessor selectedDate = '';
}

/** A site's own page spells the day as it is written here. */
export class SiteInfoScreen extends DayScreen {
  @queryParam({ replace: true }) accessor selectedDate = '';
}
