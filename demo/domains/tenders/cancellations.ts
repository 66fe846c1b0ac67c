import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { isEndedTenderStatus } from '@records/tenders/tender-statuses';
import { leaveDriverDay } from './assignments';
import { touch } from './touch';

/** Cancels a tender's shift. If the customer cancels its order, the branch's open offers to truckers are cancelled too. */
export function cancelTenderShift(shift: Row): void {
  const isOpen = (offer: Row) => offer === shift || !isEndedTenderStatus(offer.one('tender')?.text('status'));
  const affected = shift.one('broker-tender')
    ? [shift]
    : shift.many('job-schedule-shift.tender-job-schedule-shifts').filter(isOpen);

  for (const offer of affected.filter((each) => !each.get('cancelled-at'))) {
    if (offer.one('time-cards')) throw invalid('A shift with a time card cannot be cancelled.');

    offer.set({ 'cancelled-at': shift.db.calendar.now });
    leaveDriverDay(offer);
  }

  touch(shift);
}

export const cancellations = resource('tender-job-schedule-shift-cancellations', {
  required: ['tender-job-schedule-shift'],
  onCreate(cancellation) {
    for (const shift of cancellation.many('tender-job-schedule-shift')) cancelTenderShift(shift);
  },
});
