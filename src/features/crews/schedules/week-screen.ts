import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { DayRange } from '@lib/dates/day-ranges';

/** Keeps the week of a laborer's or a machine's schedule in the address. */
export class WeekScreen extends Screen {
  @queryParam({ type: 'string', replace: true }) accessor startOn: string | null = null;
  @queryParam({ type: 'string', replace: true }) accessor endOn: string | null = null;

  setDateRange({ startOn, endOn }: DayRange): void {
    this.startOn = startOn;
    this.endOn = endOn;
  }
}

export class WeekRoute extends Route {
  override screen = this.screenState(WeekScreen);
}
