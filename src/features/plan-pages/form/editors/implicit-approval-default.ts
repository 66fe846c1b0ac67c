import { tracked } from '@core/reactive/tracked';
import { task } from '@core/tasks/task';
import { settled, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { isNewPlan } from '@features/plans/editor/is-new-plan';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import type { Maybe } from '@lib/values/presence';

/** If the plan has no such setting yet, this copies it from the planner's newest plan, with the plan's next save. */
export class ImplicitApprovalDefault extends ViewState<PlanEditorProps> {
  @tracked accessor previousPlanSetting: boolean | undefined;

  private readonly firstPlannerId = this.props.plan.plannerId;

  override setUp(): void {
    this.watch(() => this.props.plan.plannerId, this.takeDefaultTask.start);
  }

  readonly takeDefaultTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (planner: Maybe<string>) {
      const { plan } = this.props;
      this.previousPlanSetting = undefined;
      if (!planner || plan.enableImplicitTimeCardApproval != null) return;
      // An older plan takes the setting only from a new planner. Otherwise, each later save of the plan would also change how
      // its time cards are approved.
      if (planner === this.firstPlannerId && !isNewPlan(plan)) return;

      // Leaves out this plan, because a new plan is its planner's newest itself.
      const [newest] = yield* this.use(QueryAll).perform('job-production-plan', {
        filter: { planner, 'not-id': plan.id },
        sort: '-created-at',
        page: { limit: 1 },
        loadSinglePage: true,
      });

      const enableImplicitTimeCardApproval = newest?.enableImplicitTimeCardApproval ?? undefined;
      this.previousPlanSetting = enableImplicitTimeCardApproval;
      if (enableImplicitTimeCardApproval === undefined) return;

      yield* waitUntil(() => plan.isSaving);
      // Nobody has chosen this value. So if somebody has set another one meanwhile, that one stays.
      yield* toTheEnd(this, function* () {
        yield* waitUntil(() => !plan.isSaving);
        if (plan.enableImplicitTimeCardApproval == null)
          yield* settled(saveValues(plan, { enableImplicitTimeCardApproval }));
      });
    },
  );
}
