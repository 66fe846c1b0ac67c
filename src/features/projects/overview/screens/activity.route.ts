import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { recordTask } from '@data/loading/record-task';

export class ActivityScreen extends Screen {
  @queryParam({ replace: true }) accessor view = '';
}

const INCLUDES = [
  'developer',
  'project-manager',
  'estimator',
  'broker',
  'project-material-types',
  'project-material-types.material-type',
  'project-material-types.material-type.material-supplier',
  'file-attachments',
  'file-attachments.created-by',
].join(',');

export class ActivityRoute extends Route {
  override screen = this.screenState(ActivityScreen);

  override modelTask = recordTask(this, 'project', 'project_id', {
    include: INCLUDES,
  });
}
