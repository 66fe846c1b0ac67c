import type { Owner } from '@core/services/owner';
import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import { FinancialRights } from '@session/rights/financial-rights';

/**
 * The shifts of a driver day that share the same guaranteed minimum. Each group concerns one side: the customer or the trucker.
 */
export interface ShortfallGroup {
  is_on_shortfall_tender?: boolean;
  is_tender_amount_constrained?: boolean;
  is_shortfall_allocatable?: boolean;
  is_shortfall_allocated?: boolean;
  shortfall_not_allocatable_reasons?: unknown;
  /** The amount that the day lacks of its minimum with its present hours, even if it was already allocated. */
  shortfall_amount?: Numeric;
  shortfall_allocation_id?: number | null;
  constrained_driver_day_tender_job_schedule_shift_ids?: readonly number[];
  driver_day_time_card_constraint_details?: readonly {
    id?: number;
    constraint_type: string;
    constrained_amount: Numeric;
  }[];
}

export type ShortfallCalculationDetails = readonly [
  { customer?: readonly ShortfallGroup[] }?,
  { broker?: readonly ShortfallGroup[] }?,
];

/** Returns the shortfalls that the user may see. A customer and a trucker see their own side's, and the branch sees both. */
export function visibleShortfalls({ app }: Pick<Owner, 'app'>, details: Maybe<ShortfallCalculationDetails>) {
  const { canUserViewCustomerFinancials, canUserViewTruckerPay } = app.use(FinancialRights);

  return {
    customer: (canUserViewCustomerFinancials && details?.[0]?.customer) || [],
    broker: (canUserViewTruckerPay && details?.[1]?.broker) || [],
  };
}

/** Whether a shortfall is paid. One that was allocated is still paid if the day has reached its minimum since. */
export function hasShortfall(group: ShortfallGroup): boolean {
  return Boolean(
    group.is_on_shortfall_tender && (group.is_tender_amount_constrained || group.is_shortfall_allocated),
  );
}

export function isPendingAllocation(group: ShortfallGroup): boolean {
  return Boolean(
    group.is_on_shortfall_tender &&
    group.is_tender_amount_constrained &&
    group.is_shortfall_allocatable &&
    !group.is_shortfall_allocated,
  );
}
