import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { startPoll } from '@data/polling/poll';
import { OF_ANY_STATUS } from '@records/plans/status/plan-statuses';
import type { BroadcastPlan } from '../records/broadcast-messages';

const POLL_INTERVAL = 60_000;

const INCLUDES = [
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.tender',
  'tender-job-schedule-shifts.seller-operations-contact',
  'tender-job-schedule-shifts.service-events',
  'tender-job-schedule-shifts.time-cards',
  'tender-job-schedule-shifts.accepted-trucker',
  'job-production-plan-subscriptions',
  'job-production-plan-segments',
  'job-production-plan-subscriptions.user',
  'job-production-plan-broadcast-messages',
  'job-production-plan-broadcast-messages.job-production-plan',
  'job-production-plan-broadcast-messages.created-by',
];

export class BroadcastMessagesScreen extends Screen<BroadcastMessagesRoute> {
  /** The ids of the chosen recipients, joined by commas, so that a link can choose them. */
  @queryParam({ replace: true }) accessor selectedUserIds = '';
}

export class BroadcastMessagesRoute extends Route {
  override screen = this.screenState(BroadcastMessagesScreen);

  override modelTask = modelTask(this, function* (): Flow<BroadcastPlan | undefined> {
    return yield* this.loadPlan();
  });

  override activate(): void {
    startPoll(this, { every: POLL_INTERVAL }, () => this.loadPlan());
  }

  /** Otherwise, a message that is written hours later would go only to the people who were chosen for the last one. */
  override deactivate(): void {
    this.screen.resetQuery('selectedUserIds');
  }

  private *loadPlan(): Flow<BroadcastPlan | undefined> {
    const [plan] = yield* this.use(QueryAll).perform(
      'job-production-plan.show.broadcast-messages.job-production-plan',
      {
        filter: { id: this.param('job_production_plan_id'), ...OF_ANY_STATUS },
        include: INCLUDES.join(','),
        meta: {
          job_production_plan: 'default_job_production_plan_broadcast_message_recipients,-default',
          user: 'is_transmitting_location',
        },
      },
    );

    return plan;
  }
}
