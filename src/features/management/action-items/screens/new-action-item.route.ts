import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { BranchRoute } from '@session/perspectives/branch-route';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { organizationOf } from '../responsible-organization';

export class NewActionItemRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* (): Flow<RecordOf<'action-item'>> {
    return this.use(Store).create('action-item', { responsibleOrganization: yield* this.organization() });
  });

  private *organization(): Flow<RecordOf<'organization'>> {
    const { type } = organizationOf(this);

    if (type === 'broker') return yield* this.enclosing(BranchRoute).modelTask.wait();
    if (type === 'customer') return yield* this.enclosing(CustomerRoute).modelTask.wait();

    return yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();
  }
}
