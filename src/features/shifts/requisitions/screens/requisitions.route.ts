import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import type { Requisition } from '../requisitions';

const INCLUDES = [
  'created-by',
  'tender-job-schedule-shift',
  'tender-job-schedule-shift.seller-operations-contact',
  'tender-job-schedule-shift.accepted-trucker',
  'tender-job-schedule-shift.accepted-trucker.broker',
  'time-card',
  'time-card.customer',
  'time-card.job-production-plan',
].join(',');

/** The requisitions of a branch. In the administrators' monitor, those of all branches. */
export class RequisitionsRoute extends Route {
  /** The requisitions that are loaded so far. Each page is added when it arrives. */
  @tracked accessor models: readonly Requisition[] = [];

  readonly isAdminLevel = this.routeName.startsWith('monitor.');

  override modelTask = modelTask(this, function* (): Flow<Requisition[]> {
    this.models = [];

    return yield* this.use(QueryAll).perform('shift-time-card-requisition', {
      filter: this.isAdminLevel ? {} : { broker: this.param('branch_id') },
      sort: '-created-at',
      include: INCLUDES,
      onPageLoad: (page) => (this.models = [...new Set([...this.models, ...page])]),
    });
  });
}
