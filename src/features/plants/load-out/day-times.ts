import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import { dayPeriods, type Period } from './chart/load-out-layout';

/**
 * The hours that the plans of a day take up. All charts of a page share them. They only grow, so that a refresh never moves the
 * axis back.
 */
export class DayTimes extends ViewState {
  /** Overlapping periods are joined at once. Otherwise the list would grow with each refresh of the day. */
  @tracked accessor periods: readonly Period[] = [];

  add(times: readonly Period[]): void {
    if (times.length > 0) this.periods = dayPeriods([...this.periods, ...times]);
  }

  get span(): Period | undefined {
    const [first, last] = [this.periods[0], this.periods.at(-1)];

    return first && last && { startAt: first.startAt, endAt: last.endAt };
  }
}
