import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class ReferralRoute extends Route {
  override behaviours: Behaviour[] = [
    pageTitle(() => this.modelTask.value?.trucker?.companyName ?? 'Referral'),
  ];

  override modelTask = recordTask(this, 'trucker-referral', 'referral_id', {
    include: 'user,trucker',
  });
}
