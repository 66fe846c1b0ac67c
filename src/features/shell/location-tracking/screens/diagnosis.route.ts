import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Fetch } from '@data/persistence/fetch';
import { dayOf } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { SessionUser } from '@session/user/session-user';

export class DiagnosisRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const { userId } = this.use(SessionUser);
    const meta =
      userId && (yield* this.use(Fetch).meta('user', userId, 'is_driver_on_active_shift,is_driver'));
    if (!meta) throw new Error("We couldn't check your shifts.");

    const clock = this.use(Clock);
    const today = dayOf(clock.now(), clock.timeZoneId);
    const driverDayIds = yield* this.use(Fetch).idsForFilter('trucker-shift-set', {
      driver: userId,
      start_on: today,
    });

    return {
      userId,
      today,
      driverDayId: driverDayIds.at(0),
      isDriver: Boolean(meta.is_driver),
      isDriverOnActiveShift: Boolean(meta.is_driver_on_active_shift),
    };
  });
}
