import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { pageTitle } from '@session/layout/title-bar';

const INCLUDES =
  'developer,project-manager,estimator,broker,bid-estimate-set,file-attachments,file-attachments.created-by';

/** Asks whether time cards need a certification. Only the server knows, because that depends on other records, too. */
export const PROJECT_META = { project: 'is_time_card_payroll_certification_required' };

/** Loads the project for all of its pages, for a branch, a customer and a developer. */
export class ProjectRoute extends Route {
  override behaviours: Behaviour[] = [pageTitle(() => this.projectName ?? 'Project')];

  override modelTask = modelTask(this, function* () {
    const held = this.use(Store).peek('project', this.projectId);
    // Uses the loaded project only if it is complete. If it came with another record, it may have only its name.
    if (held?.developerId && 'is_time_card_payroll_certification_required' in held.meta) return held;

    return yield* this.use(Store).find('project', this.projectId, {
      reload: true,
      include: INCLUDES,
      meta: PROJECT_META,
    });
  });

  get projectId(): string {
    return this.param('project_id');
  }

  get projectName(): Maybe<string> {
    return this.use(Store).peek('project', this.projectId)?.name;
  }
}
