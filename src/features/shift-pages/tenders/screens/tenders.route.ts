import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import type { Query } from '@data/server/query';
import { TRUCKER } from '@session/navigation/perspectives';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { TruckerRoute } from '@session/perspectives/trucker-route';
import { TendersScreen } from '../tenders-screen';

const STANDARD_LOAD = {
  sort: '-created-at',
  page: { limit: 5 },
  include: [
    'buyer',
    'seller',
    'tender-job-schedule-shifts',
    'tender-job-schedule-shifts.job-schedule-shift',
    'job',
    'job.job-site',
    'job.customer',
    'job.material-sites',
    'job.material-types',
    'job.job-production-plan',
  ],
} satisfies Query;

/** The tenders that a customer has made, or that a trucker has been offered. */
export class TendersRoute extends Route {
  override screen = this.screenState(TendersScreen);

  get isTruckers(): boolean {
    return this.routeName.startsWith(TRUCKER);
  }

  override modelTask = pagedModelTask(
    this,
    this.isTruckers ? 'broker-tender' : 'customer-tender',
    function* () {
      const party = this.isTruckers
        ? { seller: (yield* this.enclosing(TruckerRoute).modelTask.wait()).id }
        : { buyer: (yield* this.enclosing(CustomerRoute).modelTask.wait()).id };

      return { ...STANDARD_LOAD, filter: { ...party, ...this.screen.filter, ...this.screen.dateFilter } };
    },
  );
}
