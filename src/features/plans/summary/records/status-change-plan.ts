import { meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { PlanMeta } from '@records/plans/plan-meta';

/** Asks the server which changes of status are open on one plan right now, without touching the full record. */
export class StatusChangePlan extends lightCopy(
  'job-production-plan.status-change',
  'job-production-plan',
  ['status'],
  { meta: meta<Pick<PlanMeta, 'current_user_actions'>>() },
) {
  static readonly query = { reload: true, meta: { job_production_plan: 'current_user_actions,-default' } };

  get currentUserActions(): PlanMeta['current_user_actions'] {
    return this.meta.current_user_actions ?? {};
  }

  isTransitionValid(action: keyof PlanMeta['current_user_actions']): boolean {
    return !!this.currentUserActions[action]?.is_transition_valid;
  }
}
