import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class ReferralRoute extends Route {
  override behaviours: Behaviour[] = [
    pageTitle(() => this.modelTask.value?.trucker?.companyName ?? 'Referral'),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('trucker-referral', this.param('referral_id'), {
      reload: true,
      include: 'user,trucker',
    }),
  );
}
