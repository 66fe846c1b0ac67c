import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { leadOn } from '@session/navigation/lead-on';
import { AgreementRoute } from './agreement.route';

export class DeleteAgreementRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const agreement = yield* this.enclosing(AgreementRoute).modelTask.wait();
    if (agreement.canDelete) return agreement;

    const notice = { type: 'error', message: 'This rate agreement cannot be deleted.' } as const;
    return yield* leadOn(this, '~rate-agreements.show', { notice });
  });
}
