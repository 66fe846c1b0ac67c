import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import { dayPeriods, type Period } from './chart/load-out-layout';

/**
 * The hours in which the plans of a day work, for the axis that all charts of a page share. They never shrink, because a refresh
 * would then move the axis.
 */
export class DayTimes extends ViewState {
  /** `add` joins periods that overlap. Otherwise the list would grow with each refresh. */
  @tracked accessor periods: readonly Period[] = [];

  add(times: readonly Period[]): void {
    if (times.length > 0) this.periods = dayPeriods([...this.periods, ...times]);
  }

  get span(): Period | undefined {
    const [first, last] = [this.periods[0], this.periods.at(-1)];

    return first && last && { startAt: first.startAt, endAt: last.endAt };
  }
}
