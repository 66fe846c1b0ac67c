import { queryParam, Screen } from '@core/router/screen';
import { type Day, dayOf, isValidIsoDate } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** A screen of one day: today, unless the address names another. */
export class DatedScreen extends Screen {
  @queryParam({ as: 'selected-date', replace: true }) accessor selectedDate = '';

  get day(): Day {
    return isValidIsoDate(this.selectedDate)
      ? this.selectedDate
      : dayOf(this.use(Clock).now(), this.use(NavHierarchy).timeZoneId);
  }
}
