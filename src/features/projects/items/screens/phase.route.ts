import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

const INCLUDES = [
  'project',
  'project-phase-revenue-items',
  'project-phase-revenue-items.project-revenue-item',
  'project-phase-revenue-items.project-revenue-classification',
  'project-phase-revenue-items.project-revenue-item.unit-of-measure',
  'project-phase-revenue-items.project-revenue-item.revenue-classification',
].join(',');

export class PhaseRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => this.modelTask.value?.name ?? 'Phase')];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('project-phase', this.param('project_phase_id'), {
      reload: true,
      include: INCLUDES,
    }),
  );
}
