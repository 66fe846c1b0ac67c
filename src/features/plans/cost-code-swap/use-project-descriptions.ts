import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import type { Plan } from '@features/plans/frame/plan';
import type { Maybe } from '@lib/values/presence';
import { ProjectCostCodes } from '@records/option-lists/project-cost-codes';

class ProjectDescriptions extends ViewState<{ plan: Plan }> {
  override setUp(): void {
    this.watch(
      () => [this.props.plan.projectId, this.props.plan.customerId] as const,
      (ids) => this.loadTask.start(...ids),
    );
  }

  private readonly loadTask = task(
    this,
    { policy: 'restartable' },
    function* (projectId: Maybe<string>, customerId: Maybe<string>): Flow {
      yield* orIfFailed(this.use(ProjectCostCodes).forProject(projectId, customerId).load(), undefined);
    },
  );
}

/**
 * Loads how the plan's project describes its cost codes. `costCodeDescription` then returns the project's own words. If they
 * cannot be loaded, it returns those of the customer.
 */
export function useProjectDescriptions(plan: Plan): void {
  useViewState(ProjectDescriptions, { plan });
}
