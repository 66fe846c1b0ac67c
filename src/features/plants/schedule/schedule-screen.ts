import { queryParam, Screen } from '@core/router/screen';
import { addDays, daysApart, isValidIsoDate, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const DAYS_SHOWN = 7;
const MOST_DAYS = 31;

/** What the schedules of a supplier and of a site keep in their address. */
export class ScheduleScreen extends Screen {
  @queryParam({ as: 'start-on', replace: true }) accessor startOn = '';
  @queryParam({ as: 'end-on', replace: true }) accessor endOn = '';
  @queryParam({ replace: true }) accessor isShowingSegments = true;
  @queryParam({ replace: true }) accessor isShowingSummaryTables = false;
  @queryParam({ replace: true }) accessor materialSiteId = '';

  /** The coming week, unless the address names days. Each day has its own card, so a span is cut at a month. */
  get days(): DayRange {
    const today = this.use(DateTimeFormatter).today(this.use(NavHierarchy).timeZoneId);
    const startOn = validDay(this.startOn) ?? today;
    const span =
      isValidIsoDate(this.endOn) && this.endOn >= startOn ? daysApart(startOn, this.endOn) : DAYS_SHOWN - 1;

    return { startOn, endOn: addDays(startOn, Math.min(span, MOST_DAYS - 1)) };
  }

  setDateRange({ startOn, endOn }: DayRange): void {
    this.startOn = startOn;
    this.endOn = endOn;
  }
}
