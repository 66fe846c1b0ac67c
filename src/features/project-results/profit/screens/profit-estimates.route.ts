import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { actualAmountMeta } from '@records/project-items/actual-amounts';
import { sortProjectRevenueItems } from '@records/project-items/item-order';

export class ProfitEstimatesRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow<RecordOf<'project-revenue-item'>[]> {
    const project = this.param('project_id');
    const items = yield* this.use(QueryAll).perform('project-revenue-item', {
      filter: { project },
      include: 'project,revenue-classification,unit-of-measure',
      meta: actualAmountMeta('project-revenue-item'),
    });
    yield* this.use(ProjectFigures).loadEstimateSetsOf(project);

    return sortProjectRevenueItems(items);
  });
}
