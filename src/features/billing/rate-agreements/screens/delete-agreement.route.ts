import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { FlashMessages } from '@platform/flash/flash-messages';
import { AgreementRoute } from './agreement.route';

export class DeleteAgreementRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const agreement = yield* this.enclosing(AgreementRoute).modelTask.wait();
    if (agreement.canDelete) return agreement;

    this.use(FlashMessages).error('This rate agreement cannot be deleted.');
    this.replaceWith('~rate-agreements.show');
    return null;
  });
}
