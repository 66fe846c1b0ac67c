import type { LinkTarget } from '@core/router/link-target';
import type { TimeCard } from '@records/time-cards/time-card';
import { TRUCKER } from '@session/navigation/perspectives';

/** A card's page under its trucker. Include the card's `broker`, `trucker` and `tender-job-schedule-shift`. */
export function timeCardLink(card: TimeCard): LinkTarget {
  return {
    to: `${TRUCKER}.shifts.show.time-cards.show`,
    params: {
      branch_id: card.brokerId ?? '',
      trucker_id: card.truckerId ?? '',
      shift_id: card.tenderJobScheduleShiftId ?? '',
      time_card_id: card.id,
    },
  };
}
