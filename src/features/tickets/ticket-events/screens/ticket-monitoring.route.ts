import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { presence } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { requireBranchMember } from '@session/guards/guards';
import { fullWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { loadTicketsWithEvents } from '../load-tickets-with-events';

const RELOADS = { refreshModel: true, replace: true };

export class TicketMonitoringScreen extends Screen {
  @queryParam(RELOADS) accessor startOn = '';
  @queryParam(RELOADS) accessor endOn = '';
  @queryParam({ ...RELOADS, as: 'material-type' }) accessor selectedMaterialTypes = '';

  /** Today, until other days are chosen. */
  get days(): { startOn: Day; endOn: Day } {
    const orToday = (day: string) => this.use(DateTimeFormatter).dayOrToday(day);
    return { startOn: orToday(this.startOn), endOn: orToday(this.endOn) };
  }
}

export class TicketMonitoringRoute extends Route {
  override screen = this.screenState(TicketMonitoringScreen);
  override behaviours = [requireBranchMember(), fullWidth()];

  override modelTask = modelTask(this, function* (): Flow<readonly UserSourcedTicket[]> {
    const branch = yield* this.enclosing(BranchRoute).modelTask.wait();
    const zone = this.use(NavHierarchy).timeZoneId ?? this.use(Clock).timeZoneId;
    const { days, selectedMaterialTypes } = this.screen;

    return yield* loadTicketsWithEvents(this.app, {
      broker: branch.id,
      'material-type': presence(selectedMaterialTypes),
      'transaction-at-min': startOfDay(days.startOn, zone),
      'transaction-at-max': endOfDay(days.endOn, zone),
    });
  });
}
