import type { LinkTarget } from '@core/router/link-target';
import type { TimeCard } from '@records/time-cards/time-card';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import type { FinancialPerspective } from '../card-financials/quantity-lines';

type LinkedCard = Pick<
  TimeCard,
  | 'id'
  | 'brokerId'
  | 'customerId'
  | 'truckerId'
  | 'tenderJobScheduleShiftId'
  | 'acceptedCustomerTenderJobScheduleShiftId'
>;

/** Links a card's page under the shift of one side. Include the card's `broker`, that side and its shift. */
export function timeCardLink(card: LinkedCard, side: FinancialPerspective = 'trucker'): LinkTarget {
  const params = { branch_id: card.brokerId, time_card_id: card.id };

  return side === 'trucker'
    ? {
        to: `${TRUCKER}.shifts.show.time-cards.show`,
        params: { ...params, trucker_id: card.truckerId, shift_id: card.tenderJobScheduleShiftId },
      }
    : {
        to: `${CUSTOMER}.shifts.show.time-cards.show`,
        params: {
          ...params,
          customer_id: card.customerId,
          shift_id: card.acceptedCustomerTenderJobScheduleShiftId,
        },
      };
}
