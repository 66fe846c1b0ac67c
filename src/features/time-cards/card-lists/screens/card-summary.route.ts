import { Route } from '@core/router/route';
import { queryParam, type Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { RELATIVE_START_FILTERS } from '@features/hauling/filters/shift-filters';
import { addToDay, type Day, firstDayOf } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { TimeCard } from '@records/time-cards/time-card';
import { UserRoute } from '@session/perspectives/user-route';
import { filteredScreen } from '@ui/filters/filtered-screen';

const { withTimeCard, timeCardStatus, relativeStartTime, trailer, tractor } = RELATIVE_START_FILTERS;

function todayOn(screen: Screen): Day {
  return screen.use(DateTimeFormatter).readersToday();
}

/** These filters only apply to the list of shifts, not to the totals. */
export class CardSummaryScreen extends filteredScreen({
  withTimeCard: { ...withTimeCard, isLocal: true },
  timeCardStatus: { ...timeCardStatus, isLocal: true },
  relativeStartTime: { ...relativeStartTime, isLocal: true },
  trailer: { ...trailer, isLocal: true },
  tractor: { ...tractor, isLocal: true },
}) {
  @queryParam({
    refreshModel: true,
    replace: true,
    presentDefault: (screen) => firstDayOf('month', addToDay(todayOn(screen), { months: -2 })),
  })
  accessor startOnMin = '';
  @queryParam({ refreshModel: true, replace: true, presentDefault: todayOn }) accessor startOnMax = '';
  @queryParam({ refreshModel: true, replace: true }) accessor includeUnapproved = false;
  @queryParam({ replace: true }) accessor summaryLevel = 'week';
}

export class CardSummaryRoute extends Route {
  override screen = this.screenState(CardSummaryScreen);

  override modelTask = modelTask(this, function* (): Flow<TimeCard[]> {
    const { startOnMin, startOnMax, includeUnapproved } = this.screen;

    return yield* this.use(QueryAll).perform('time-card', {
      filter: {
        driver: this.enclosing(UserRoute).id,
        status: includeUnapproved ? undefined : 'approved',
        'shift-date-min': startOnMin,
        'shift-date-max': startOnMax,
      },
      sort: '-start-at',
      include: 'broker,trucker,tender-job-schedule-shift,job-production-plan',
    });
  });
}
