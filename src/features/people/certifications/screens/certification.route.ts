import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';
import { BranchRoute } from '@session/perspectives/branch-route';
import { TruckerRoute } from '@session/perspectives/trucker-route';

export class CertificationRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.certificationType?.name ?? 'Certification')];

  override modelTask = modelTask(this, function* () {
    yield* this.enclosing(TruckerRoute).modelTask.wait();

    const certification = yield* this.use(Store).find('certification', this.param('certification_id'), {
      reload: true,
      include: 'certification-type,file-attachments,file-attachments.created-by,certifies',
    });
    certification.isSessionUserManagerOfBranch = this.enclosing(BranchRoute).isSessionUserManager;

    return certification;
  });
}
