import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { poll } from '@data/polling/poll';
import { ShiftRoute } from '@features/shifts/frame/shift.route';

const REFRESH_INTERVAL = 60_000;

export class ShiftPageScreen extends Screen {
  @queryParam({ as: 'openSections', replace: true }) accessor openSections = '';
}

export class ShiftPageRoute extends Route {
  override screen = this.screenState(ShiftPageScreen);

  /**
   * The shift may get another driver, for whom feedback and a check-in then count. This does not reload `modelTask`, because the forms
   * beneath the page wait for that, and must also open if a pass has failed.
   */
  private readonly refreshTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (): Flow {
      yield* poll(this, { every: REFRESH_INTERVAL }, () => this.enclosing(ShiftRoute).loadShift());
    },
  );

  override activate(): void {
    this.refreshTask.start();
  }
}
