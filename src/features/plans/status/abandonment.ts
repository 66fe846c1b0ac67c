import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { StatusChangePlan } from '@features/plans/summary/records/status-change-plan';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { PLAN_TRANSITIONS } from '@records/plans/status/plan-transitions';

export interface AbandonmentProps {
  plan: { id: string; jobName: Maybe<string>; jobNumber: Maybe<string>; startOn: Maybe<Day> };
  afterStatusChange?: () => void;
  /** The user gave up, or the plan cannot be abandoned. */
  onCancel?: () => void;
}

/** A job has the same name on each of its days: "Route 9 Overlay | 24-118, Mon, Dec 28". */
export function dayOfJob(plan: AbandonmentProps['plan']): string {
  return joinPresent([formatJobLabel(plan), formatDay(plan.startOn, 'ddd, MMM D')], ', ');
}

export class Abandonment extends ViewState<AbandonmentProps> {
  @tracked accessor statusChangeComment = '';
  @tracked accessor suppressStatusChangeNotifications = false;

  *save(): Flow {
    const { id: planId } = this.props.plan;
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
      label: dayOfJob(this.props.plan),
      message: `Abandoned Plan #${planId}`,
      route: 'browse.jump-to',
      query: { toResourceId: planId, toResource: 'job-production-plan' },
    });
    this.props.afterStatusChange?.();
  }
}
