import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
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

  override modelTask = recordTask(this, 'project-phase', 'project_phase_id', {
    include: INCLUDES,
  });
}
