import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { Clock } from '@platform/clock/clock';
import type { Coordinates } from '@platform/maps/geometry';
import { CurrentPosition, PositionError } from '@session/location/current-position';
import { leadOn } from '@session/navigation/lead-on';
import { UserRoute } from '@session/perspectives/user-route';
import { SessionUser } from '@session/user/session-user';

export interface LocationSubject {
  user: RecordOf<'user'>;
  /** Only the signed-in user's own position can be taken from this device. */
  ownPosition?: Coordinates;
  locatedAt?: Date;
}

export class SubmitLocationRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow<LocationSubject> {
    const user = yield* this.enclosing(UserRoute).modelTask.wait();
    if (!this.use(SessionUser).isInPerson(user.id)) return { user };

    try {
      const ownPosition = yield* this.use(CurrentPosition).locate();
      return { user, ownPosition, locatedAt: this.use(Clock).now() };
    } catch (failure) {
      if (!(failure instanceof PositionError)) throw failure;

      const message = `Not able to obtain your current location: ${failure.message}`;
      return yield* leadOn(this, 'browse.users.show', { notice: { type: 'warning', message } });
    }
  });
}
