import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';

export class DeleteLineupRoute extends Route {
  override modelTask = recordTask(this, 'lineup', 'lineup_id', {
    include: 'lineup-dispatches,lineup-job-schedule-shifts',
  });
}
