import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { maxWidth } from '@session/layout/container';
import { UserRoute } from '@session/perspectives/user-route';
import { reportScreen } from '@ui/reports/report-screen';
import { loadCalendar } from '../calendar/load-calendar';

class CalendarScreen extends reportScreen({
  default: (today) => ({ startOn: addDays(today, -2), endOn: addDays(today, 30) }),
}) {}

export class CalendarRoute extends Route {
  override screen = this.screenState(CalendarScreen);
  override behaviours = [maxWidth(3000)];

  override modelTask = modelTask(this, () =>
    loadCalendar(this.use(QueryAll), this.enclosing(UserRoute).id, this.screen.period),
  );
}
