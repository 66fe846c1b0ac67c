import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { MembershipRoute } from './membership.route';

export class EditMembershipRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    return yield* this.enclosing(MembershipRoute).modelTask.wait();
  });
}
