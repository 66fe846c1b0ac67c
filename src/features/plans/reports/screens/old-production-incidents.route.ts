import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';
import { FlashMessages } from '@platform/flash/flash-messages';

export class OldProductionIncidentsRoute extends Route {
  override beforeModel({ to }: Transition): void {
    this.use(FlashMessages).info('You  are being redirected to a newer page in the app');
    this.transitionTo('browse.branches.show.customers.show.production-incidents.search', {
      params: this.params,
      query: to.query,
    });
  }
}
