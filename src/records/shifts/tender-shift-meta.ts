import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

interface CheckIn {
  occurred_at?: Maybe<string>;
  miles_to_start_site?: Maybe<number>;
}

/** The meta values of a tender shift. The server calculates only those that a query names. */
export interface TenderShiftMeta {
  calculations: { ready_to_work?: Maybe<CheckIn> } | null;
  ready_to_work: CheckIn | null;
  driver_experience: { shifts_with_customer?: number; material_sites?: unknown } | null;
  current_user_can_acknowledge: boolean;
  can_current_user_pre_approve_time_card: boolean;
  position_in_planned_loadout: number | null;
  last_material_transaction_at: string | null;
  shift_implied_time_card_start_at: string | null;
  shift_implied_time_card_end_at: string | null;
  estimated_down_minutes: Numeric | null;
  total_accepted_tons: Numeric | null;
  total_accepted_transactions: Numeric | null;
  total_accepted_material_transaction_loads: Numeric | null;
  total_accepted_ton_miles: Numeric | null;
  total_accepted_load_miles: Numeric | null;
  total_accepted_ton_minutes: Numeric | null;
  total_accepted_load_minutes: Numeric | null;
}
