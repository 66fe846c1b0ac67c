import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { BranchRoute } from '@session/perspectives/branch-route';
import type { NewCustomerRecords } from '../customer-set-up';

export class NewCustomerRoute extends Route {
  override behaviours: Behaviour[] = [rollbackOnDeactivate(() => this.modelTask.value?.ledgerEntry)];

  override modelTask = modelTask(this, function* (): Flow<NewCustomerRecords> {
    const store = this.use(Store);
    const { id } = yield* this.enclosing(BranchRoute).modelTask.wait();
    const branch = yield* store.find('broker', id, {
      reload: true,
      include: 'default-customer-rate-agreement-template.buyer',
    });

    return { branch, ledgerEntry: store.create('broker-customer', { organization: branch }) };
  });
}
