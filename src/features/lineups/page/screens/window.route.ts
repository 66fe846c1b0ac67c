import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { latest } from '@lib/dates/compare-dates';
import { addDays, type Day, isValidIsoDate } from '@lib/dates/day';
import type { DayPart } from '@lib/dates/day-parts';
import { addHours, isValidDate, toDate } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { lineupWindow } from '@records/lineups/lineup-window';
import { fullWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { LineupScreen } from '../lineup-screen';
import type { TimeWindow } from '../lineup-show';

const SHORTEST_LINEUP_HOURS = 10;

const isInstant = (text: string) => isValidIsoDate(text.slice(0, 10)) && isValidDate(text);

class WindowScreen extends LineupScreen {
  @queryParam({}) accessor startAtMin = '';
  @queryParam({}) accessor startAtMax = '';

  get zone(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  /**
   * The window in the address, or else tomorrow's day. Some links only hold the starts of the first and the last lineup, so a
   * window lasts at least ten hours.
   */
  get window(): TimeWindow {
    if (isInstant(this.startAtMin) && isInstant(this.startAtMax)) {
      const startAtMin = toDate(this.startAtMin);
      const shortest = addHours(startAtMin, SHORTEST_LINEUP_HOURS);
      return { startAtMin, startAtMax: latest([toDate(this.startAtMax), shortest]) ?? shortest };
    }

    return lineupWindow(addDays(this.use(DateTimeFormatter).today(this.zone), 1), 'day', this.zone);
  }

  showWindow(date: Day, part: DayPart): void {
    const { startAtMin, startAtMax } = lineupWindow(date, part, this.zone);

    this.startAtMin = startAtMin.toISOString();
    this.startAtMax = startAtMax.toISOString();
  }
}

export class WindowRoute extends Route {
  override screen = this.screenState(WindowScreen);
  override behaviours = [fullWidth()];
}
