import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

function offersOf(shift: Row, tenderType: string): Row[] {
  return shift.many('tender-job-schedule-shifts').filter((offer) => offer.one('tender')?.is(tenderType));
}

/** How far a planned shift has come, from its order to its time card. */
export const lineupStatuses = resource('job-schedule-shifts', {
  meta: {
    time_card_status: (shift) => ({ status: shift.one('time-card')?.get('status') }),

    lineup_statuses(shift) {
      const isAccepted = !!shift.one('accepted-broker-tender-job-schedule-shift');
      const isOffered = shift.many('offered-broker-tender-job-schedule-shifts').length > 0;
      const isOrdered = !!shift.one('accepted-customer-tender-job-schedule-shift');
      const wasRejected = offersOf(shift, 'broker-tenders').some(
        (offer) => offer.one('tender')?.text('status') === 'rejected',
      );

      return {
        is_accepted: isAccepted,
        is_offered: isOffered,
        is_ordered: isOrdered,
        is_rejected: wasRejected && !isAccepted && !isOffered,
        is_customer_tender_job_schedule_shift_cancelled:
          !isOrdered && offersOf(shift, 'customer-tenders').some((offer) => offer.get('cancelled-at')),
      };
    },
  },
});
