import { dateTime } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { type DayPart, TIMES } from '@lib/dates/day-parts';
import type { Zone } from '@lib/dates/zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { dayPartOfWindow } from './lineup-window';

/** Light copies of lineups, with the day or night on which their work starts. */
export class HasLineupWindow extends record(
  'has-lineup-window',
  { startAtMin: dateTime, startAtMax: dateTime },
  { abstract: true },
) {
  /** The branch's zone, because lineups are dispatched on the branch's pages. */
  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get date(): Day | undefined {
    return this.startAtMin ? dayOf(this.startAtMin, this.timeZoneId) : undefined;
  }

  get timeLabel(): DayPart | undefined {
    return dayPartOfWindow(this, this.timeZoneId);
  }

  get time() {
    return TIMES.find(({ label }) => label === this.timeLabel);
  }
}
