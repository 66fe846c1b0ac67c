import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

export class DeleteLineupRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(Store).find('lineup', this.param('lineup_id'), {
      include: 'lineup-dispatches,lineup-job-schedule-shifts',
      reload: true,
    }),
  );
}
