import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
import type { Objective } from '../tree/objective-tree';
import { PlaybookScreen } from './playbook-screen';

const INCLUDE: IncludeTree = [
  'organization',
  'project',
  'parent',
  'owner',
  'sales-responsible-person',
  'latest-objective-status-post',
  { 'objective-stakeholder-classifications': ['stakeholder-classification'] },
  { 'key-results': ['owner', 'customer-success-responsible-person', { comments: ['created-by'] }] },
];

export const PLAYS = { 'is-template': true };

/** Loads the objectives of a branch, of a project, or of everybody, and the plays to copy. */
export class PlaybookRoute extends Route {
  override screen = this.screenState(PlaybookScreen);

  override modelTask = modelTask(this, function* (): Flow<readonly Objective[]> {
    const find = (filter: object) => this.use(QueryAll).perform('objective', { filter, include: INCLUDE });

    return (yield* all(this.objectiveFilters.map(find))).flat();
  });

  protected get objectiveFilters(): object[] {
    const { project_id: project, branch_id: branchId } = this.params;
    if (!branchId) return [{}];

    return [project ? { project } : { organization: `Broker|${branchId}` }, PLAYS];
  }
}
