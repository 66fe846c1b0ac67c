import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { Fetch } from '@data/persistence/fetch';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';

export class DiagnosisRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const { userId } = this.use(SessionUser);
    const meta =
      userId && (yield* this.use(Fetch).severalMeta('user', userId, 'is_driver_on_active_shift,is_driver'));
    if (!meta) throw new Error("We couldn't check your shifts.");

    const today = this.use(DateTimeFormatter).readersToday();
    const driverDayIds = yield* orIfFailed(
      this.use(Fetch).idsForFilter('trucker-shift-set', { driver: userId, start_on: today }),
      undefined,
    );

    return {
      userId,
      today,
      /** Null if there is none. Undefined if it could not be loaded, or is not for this user. */
      driverDayId: driverDayIds && (driverDayIds[0] ?? null),
      isDriver: Boolean(meta.is_driver),
      isDriverOnActiveShift: Boolean(meta.is_driver_on_active_shift),
    };
  });
}
