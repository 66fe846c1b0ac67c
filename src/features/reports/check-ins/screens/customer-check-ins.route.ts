import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { Comparison } from '@records/report-cards/comparison';
import { CheckInsScreen } from '../check-ins-screen';
import { defaultDateRange } from '../named-date-range-screen';

export class CustomerCheckInsScreen extends CheckInsScreen {
  /** The trucker that the user has opened, with the grades of its drivers. */
  @tracked accessor drillDown: { trucker: RecordOf<'trucker'>; driverComparison: Comparison } | undefined;

  readonly showTruckerByDriverReportCardTask = task(
    this,
    { policy: 'restartable' },
    function* (id: string): Flow {
      const filters = { trucker: id, customer: this.param('customer_id') };
      const driverComparison = yield* this.compare('driver', { filters });

      this.drillDown = { driverComparison, trucker: yield* this.use(Store).find('trucker', id) };
    },
  );

  readonly resetDriverComparison = (): void => {
    this.showTruckerByDriverReportCardTask.cancelAll();
    this.drillDown = undefined;
  };
}

export class CustomerCheckInsRoute extends Route {
  override screen = this.screenState(CustomerCheckInsScreen);
  override behaviours = [defaultDateRange()];

  override modelTask = modelTask(this, () => this.screen.compareBy('trucker'));

  // The page now shows other days or another customer. The drivers' grades belong to the former ones.
  override setup(): void {
    this.screen.resetDriverComparison();
  }

  override deactivate(): void {
    this.screen.resetDriverComparison();
  }
}
