import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { CheckInsScreen } from '../check-ins-screen';
import { defaultDateRange } from '../named-date-range-screen';

export class BranchCheckInsRoute extends Route {
  override screen = this.screenState(CheckInsScreen);
  override behaviours = [defaultDateRange()];

  override modelTask = modelTask(this, function* () {
    const customerComparison = yield* this.screen.compareBy('customer');
    const truckerComparison = yield* this.screen.compareBy('trucker');

    return { customerComparison, truckerComparison };
  });

  /** Opens the check-ins of a customer or a trucker, for the same days. */
  readonly goToReportCardTask = task(
    this,
    { policy: 'restartable' },
    function* (kind: 'customer' | 'trucker', id: string): Flow {
      const { brokerId } = yield* this.use(Store).find(kind, id, { include: 'broker' });

      this.transitionTo(`${kind === 'customer' ? CUSTOMER : TRUCKER}.monitor.check-ins`, {
        params: { branch_id: brokerId ?? this.param('branch_id'), [`${kind}_id`]: id },
        query: this.screen.query,
      });
    },
  );
}
