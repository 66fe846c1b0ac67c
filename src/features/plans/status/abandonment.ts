import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { StatusChangePlan } from '@features/plans/summary/records/status-change-plan';
import { capitalize } from '@lib/text/casing';
import { FlashMessages } from '@platform/flash/flash-messages';
import { PLAN_TRANSITIONS } from '@records/plans/status/plan-transitions';

export interface AbandonmentProps {
  planId: string;
  afterStatusChange?: () => void;
  /** The user gave up, or the plan cannot be abandoned. */
  onCancel?: () => void;
}

export class Abandonment extends ViewState<AbandonmentProps> {
  @tracked accessor statusChangeComment = '';
  @tracked accessor suppressStatusChangeNotifications = false;

  *save(): Flow {
    const { planId } = this.props;
    if (!planId) return;

    // The plan may have moved on since the screen loaded it.
    const plan = yield* this.use(Store).find(
      'job-production-plan.status-change.job-production-plan',
      planId,
      StatusChangePlan.query,
    );

    if (!plan.isTransitionValid('abandon')) {
      this.use(FlashMessages).warning(`${capitalize(plan.status)} plan cannot be abandoned`);
      this.props.onCancel?.();
      return;
    }

    yield* saveValues(this.use(Store).create(PLAN_TRANSITIONS.abandoned.action), {
      jobProductionPlanId: planId,
      comment: this.statusChangeComment || null,
      suppressStatusChangeNotifications: this.suppressStatusChangeNotifications,
    });

    this.use(FlashMessages).add({
      type: 'success',
      message: `Abandoned Plan #${planId}`,
      route: 'browse.jump-to',
      query: { toResourceId: planId, toResource: 'job-production-plan' },
    });
    this.props.afterStatusChange?.();
  }
}
