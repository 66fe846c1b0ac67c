import { queryParam, Screen } from '@core/router/screen';
import { addDays, type Day, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { splitCommaList } from '@lib/lists/membership';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const DAYS_AHEAD = 3;
const MOST_DAYS = 31;

export class MovementBoardScreen extends Screen {
  @queryParam({ replace: true }) accessor startOn = '';
  @queryParam({ replace: true }) accessor endOn = '';
  /** The ids of the machines that the user wants to see, separated by commas. */
  @queryParam({ replace: true }) accessor equipment = '';
  @queryParam({ as: 'stops-not-complete', replace: true }) accessor showTripsWithIncompleteStops = false;

  get today(): Day {
    return this.use(DateTimeFormatter).today(this.use(NavHierarchy).timeZoneId);
  }

  /** The days in the address. By default, these are yesterday to three days ahead. */
  get dateRange(): DayRange {
    const startOn = validDay(this.startOn) ?? addDays(this.today, -1);
    const endOn = validDay(this.endOn) ?? addDays(this.today, DAYS_AHEAD);
    const latest = addDays(startOn, MOST_DAYS - 1);

    return { startOn, endOn: [startOn, endOn < latest ? endOn : latest].toSorted()[1] ?? startOn };
  }

  readonly setDateRange = ({ startOn, endOn }: DayRange): void => {
    this.startOn = startOn;
    this.endOn = endOn;
  };

  get equipmentIds(): string[] {
    return splitCommaList(this.equipment);
  }
}
