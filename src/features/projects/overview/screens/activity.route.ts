import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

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

  override modelTask = modelTask(this, () =>
    this.use(Store).find('project', this.param('project_id'), {
      reload: true,
      include: INCLUDES,
    }),
  );
}
