import type { LinkTarget } from '@core/router/link-target';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import type { DaysOwner } from './day-access';
import type { IndexDriverDay, IndexShift, IndexTimeCard } from './records/index-driver-day';

const customerIds = (day: IndexDriverDay, { customer }: IndexShift) => ({
  branch_id: day.brokerId ?? '',
  customer_id: customer?.id ?? '',
});

export function planLink(day: IndexDriverDay, shift: IndexShift): LinkTarget {
  return {
    to: `${CUSTOMER}.job-production-plans.show`,
    params: { ...customerIds(day, shift), job_production_plan_id: shift.jobProductionPlan?.id ?? '' },
  };
}

export function customerShiftLink(day: IndexDriverDay, shift: IndexShift): LinkTarget {
  const shiftId = shift.jobScheduleShift?.acceptedCustomerTenderJobScheduleShiftId ?? '';

  return { to: `${CUSTOMER}.shifts.show`, params: { ...customerIds(day, shift), shift_id: shiftId } };
}

/** A customer sees the card beneath its own shift; everybody else beneath the trucker's. */
export function timeCardLinkFor(
  ownerKind: DaysOwner,
  day: IndexDriverDay,
  shift: IndexShift,
  card: IndexTimeCard,
): LinkTarget {
  if (ownerKind === 'customer') {
    const { params } = customerShiftLink(day, shift);
    return { to: `${CUSTOMER}.shifts.show.time-cards.show`, params: { ...params, time_card_id: card.id } };
  }

  return {
    to: `${TRUCKER}.shifts.show.time-cards.show`,
    params: {
      branch_id: day.brokerId ?? '',
      trucker_id: day.truckerId ?? '',
      shift_id: shift.id,
      time_card_id: card.id,
    },
  };
}
