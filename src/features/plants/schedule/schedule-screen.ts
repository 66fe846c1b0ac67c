import { queryParam } from '@core/router/screen';
import type { DayRange } from '@lib/dates/day-ranges';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { FilterHost } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { shownDays } from '@ui/filters/shown-days';

const DAYS_SHOWN = 7;
const MOST_DAYS = 31;

/** The filters of a supplier's and a site's schedule. The page's address keeps them. */
export class ScheduleScreen extends filteredScreen({
  startOn: filters.dayRange({ label: 'Days', end: 'endOn', isLeading: true, isLocal: true, daysOf }),
  endOn: filters.day({ isLocal: true }),
}) {
  @queryParam({ replace: true }) accessor isShowingSegments = true;
  @queryParam({ replace: true }) accessor isShowingSummaryTables = false;
  @queryParam({ replace: true }) accessor materialSiteId = '';

  get days(): DayRange {
    return daysOf(this);
  }
}

/** Limits the days to a month, because each day has its own card. */
function daysOf(screen: FilterHost): DayRange {
  const { timeZoneId } = screen.use(NavHierarchy);

  return shownDays(screen, { timeZoneId, count: DAYS_SHOWN, most: MOST_DAYS });
}
