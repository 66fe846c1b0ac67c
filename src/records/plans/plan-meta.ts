import type { Contact } from '@records/jobs/contact';
import type { BroadcastRecipient } from './messages/broadcast-recipient';
import type { PlanActionVerb } from './status/plan-transitions';

/** The values that the server calculates for a plan if a query names them. */
export interface PlanMeta {
  current_user_actions: Partial<
    Record<PlanActionVerb, { is_transition_valid: boolean; is_permitted: boolean }>
  >;
  current_user_can_update: boolean;
  current_user_is_time_card_approver: boolean;
  crew_requirement_counts: Readonly<Record<string, unknown>>;
  contacts: readonly Contact[];
  default_lbs_per_cubic_ft: number | string | null;
  non_cancelled_job_schedule_shift_count: number;
  is_time_card_payroll_certification_required: boolean;
  default_job_production_plan_broadcast_message_recipients: readonly BroadcastRecipient[];
  lineup: unknown;
  version_changes: readonly unknown[];
  supply_demand_balance_cannot_compute_reasons: readonly string[];
}
