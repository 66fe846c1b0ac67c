import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { OBJECTIVE_INCLUDE } from '../objective-query';
import { PlaybookScreen } from './playbook-screen';

/** Loads the objectives of a branch, of a project, or of everybody. */
export class PlaybookRoute extends Route {
  override screen = this.screenState(PlaybookScreen);

  override modelTask = modelTask(this, () =>
    this.use(QueryAll).perform('objective', { filter: this.objectiveFilter, include: OBJECTIVE_INCLUDE }),
  );

  protected get objectiveFilter(): object {
    const { project_id: project, branch_id: branchId } = this.params;
    if (!branchId) return {};

    return project ? { project } : { organization: `Broker|${branchId}` };
  }
}
