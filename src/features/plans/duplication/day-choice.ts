import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import { addDays, type Day, daysBetween } from '@lib/dates/day';
import { isSkippedWeekday } from '@lib/dates/weekends';
import { uniq } from '@lib/lists/uniq';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** The days to which a plan is copied. */
export class DayChoice extends ViewState<{ initialDay?: Day | null }> {
  @tracked accessor selectedDays: readonly Day[] = this.props.initialDay ? [this.props.initialDay] : [];
  @tracked accessor skipSaturdays = false;
  @tracked accessor skipSundays = false;
  @tracked accessor showSkipOptions = false;

  /** The first day that the user picks replaces this one. Otherwise, the plan would be copied to both. */
  private proposedDay = this.props.initialDay;

  get effectiveSelectedDays(): Day[] {
    return this.selectedDays.filter((day) => !isSkippedWeekday(day, this.skipSaturdays, this.skipSundays));
  }

  /** A click with Shift selects all days up to that one, except weekends. The user can then add the weekends. */
  readonly setSelectedDays = (days: readonly Day[], shiftedDay?: Day): void => {
    const picked = days.length > 1 ? days.filter((day) => day !== this.proposedDay) : days;

    this.proposedDay = null;
    this.selectedDays = shiftedDay ? this.extendedTo(shiftedDay) : picked;
    if (shiftedDay) this.showSkipOptions = this.skipSaturdays = this.skipSundays = true;
  };

  private extendedTo(day: Day): Day[] {
    const today = this.use(DateTimeFormatter).today(this.use(NavHierarchy).planningTimeZoneId);
    const [first, last] = [this.selectedDays[0] ?? today, this.selectedDays.at(-1) ?? today];

    const added = day < last ? daysBetween(day, addDays(first, -1)) : daysBetween(last, day);
    return uniq([...this.selectedDays, ...added]).toSorted();
  }
}
