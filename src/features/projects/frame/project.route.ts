import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { pageTitle } from '@session/layout/title-bar';

/** Around every page of a project, whether a branch, a customer or a developer opened it. */
export class ProjectRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => this.projectName ?? 'Project')];

  override modelTask = modelTask(this, function* () {
    return yield* this.use(Store).find('project', this.projectId);
  });

  get projectId(): string {
    return this.param('project_id');
  }

  get projectName(): Maybe<string> {
    return this.use(Store).peek('project', this.projectId)?.name;
  }
}
