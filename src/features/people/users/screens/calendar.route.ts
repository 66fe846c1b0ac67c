import { Route } from '@core/router/route';
import { Screen, queryParam } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { maxWidth } from '@session/layout/container';
import { UserRoute } from '@session/perspectives/user-route';
import { loadCalendar } from '../calendar/load-calendar';

export class CalendarScreen extends Screen {
  private readonly today = this.use(DateTimeFormatter).today();

  @queryParam({ refreshModel: true }) accessor startOn = addDays(this.today, -2);
  @queryParam({ refreshModel: true }) accessor endOn = addDays(this.today, 30);

  /** An address may hold anything. */
  get range(): DayRange {
    const startOn = validDay(this.startOn) ?? this.today;

    return { startOn, endOn: validDay(this.endOn) ?? startOn };
  }

  readonly setDateRange = ({ startOn, endOn }: DayRange): void => {
    this.startOn = startOn;
    this.endOn = endOn;
  };
}

export class CalendarRoute extends Route {
  override screen = this.screenState(CalendarScreen);
  override behaviours = [maxWidth(3000)];

  override modelTask = modelTask(this, function* () {
    return yield* loadCalendar(this.use(QueryAll), this.enclosing(UserRoute).id, this.screen.range);
  });
}
