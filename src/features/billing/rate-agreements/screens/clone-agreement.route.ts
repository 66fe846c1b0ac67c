import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { partyRouteOf } from '@features/billing/parties/party-route';
import { hideSidebar } from '@session/layout/sidebar';
import { BranchRoute } from '@session/perspectives/branch-route';
import { loadRatesOf } from '../rates/rate-records';
import { requireRateEditor } from '../rates/require-rate-editor';
import { AgreementRoute } from './agreement.route';

export class CloneAgreementRoute extends Route {
  override behaviours = [hideSidebar(), requireRateEditor()];

  override modelTask = modelTask(this, function* () {
    const source = yield* this.enclosing(AgreementRoute).modelTask.wait();

    return {
      source,
      party: yield* partyRouteOf(this).modelTask.wait(),
      branch: yield* this.enclosing(BranchRoute).modelTask.wait(),
      rates: yield* loadRatesOf(source),
    };
  });
}
