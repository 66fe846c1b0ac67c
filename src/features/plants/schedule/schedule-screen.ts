import { queryParam } from '@core/router/screen';
import type { DayRange } from '@lib/dates/day-ranges';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterHost } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { shownDays } from '@ui/filters/shown-days';

const DAYS_SHOWN = 7;
const MOST_DAYS = 31;

const DAYS = {
  startOn: filters.dayRange({ label: 'Days', end: 'endOn', isLeading: true, isLocal: true, daysOf }),
  endOn: filters.day({ isLocal: true }),
};

function scheduleScreen(days: typeof DAYS) {
  return class extends filteredScreen(days) {
    @queryParam({ replace: true }) accessor isShowingSegments = true;
    @queryParam({ replace: true }) accessor isShowingSummaryTables = false;
    @queryParam({ replace: true }) accessor materialSiteId = '';

    get days(): DayRange {
      return daysOf(this);
    }
  };
}

/** The filters of a supplier's schedule. The page's address keeps them. */
export class ScheduleScreen extends scheduleScreen(DAYS) {}

/** The filters of one site's schedule. Its address has `startOn` where the supplier's schedule has `start-on`. */
export class SiteScheduleScreen extends scheduleScreen(namedAsWritten(DAYS)) {}

/** Limits the days to a month, because each day has its own card. */
function daysOf(screen: FilterHost): DayRange {
  const { timeZoneId } = screen.use(NavHierarchy);

  return shownDays(screen, { timeZoneId, count: DAYS_SHOWN, most: MOST_DAYS });
}
