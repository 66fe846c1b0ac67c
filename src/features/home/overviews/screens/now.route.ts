import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { maxWidth } from '@session/layout/container';
import { SessionUser } from '@session/user/session-user';

export class NowScreen extends Screen<NowRoute> {
  /** The day that a driver is looking at. */
  @queryParam({ as: 'start-on', replace: true }) accessor startOn = '';

  readonly setStartOn = (day: string): void => {
    this.startOn = day;
  };
}

export class NowRoute extends Route {
  override screen = this.screenState(NowScreen);
  override behaviours = [maxWidth(1700)];

  override activate(): void {
    this.noticeFirstShiftTask.start();
  }

  /** Checks whether an owner has become a driver, because they may have taken their own first shift since they signed in. */
  private readonly noticeFirstShiftTask = task(this, function* (): Flow {
    const sessionUser = this.use(SessionUser);
    const { user, isDriver, membershipOptions } = sessionUser;
    if (!user || isDriver || !membershipOptions.truckerMemberships.some(({ isManager }) => isManager)) return;

    yield* orIfFailed(user.reload({ meta: { user: 'is_driver' } }), undefined);
    sessionUser.isDriver = Boolean(user.meta.is_driver);
  });
}
