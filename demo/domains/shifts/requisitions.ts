import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { addCard } from '../time-cards/pre-approvals';

const FULFILMENT_MS = 3000;

/** Returns the reasons why the server cannot make a shift's time card. */
function fulfillmentErrorsOf(shift: Row): Record<string, string[]> {
  const unaccepted = shift
    .many('material-transactions')
    .filter((ticket) => ['editing', 'submitted'].includes(ticket.text('status')))
    .map((ticket) => ticket.text('ticket-number'));

  return {
    ...(!shift.one('ready-to-work') && { 'The driver has not checked in': [] }),
    ...(unaccepted.length > 0 && { 'Tickets are not accepted yet': unaccepted }),
  };
}

function fulfil(requisition: Row): void {
  const shift = requisition.one('tender-job-schedule-shift');
  if (!shift) return;

  const errors = fulfillmentErrorsOf(shift);
  const card = Object.keys(errors).length > 0 ? null : (shift.one('time-cards') ?? addCard(shift));
  requisition.set({ status: 'closed', 'fulfillment-error-messages': errors, 'time-card': card });
}

export const requisitions = resource('shift-time-card-requisitions', {
  required: ['tender-job-schedule-shift'],
  filters: { broker: 'tender-job-schedule-shift.job-schedule-shift.broker' },
  onCreate(requisition, { later }) {
    if (requisition.one('tender-job-schedule-shift.time-cards'))
      throw invalid({ 'tender-job-schedule-shift': 'already has a time card' });

    requisition.set({ status: 'open' });
    later(FULFILMENT_MS, () => fulfil(requisition));
  },
});
