import type { Rows } from '@demo/database/row';
import { crawlHints } from '@demo/engine/crawl-hints';

function photographedTicket(db: Rows) {
  const ticket = db.all('material-transactions').find((each) => each.many('file-attachments').length > 0);
  return {
    ticket,
    ids: { material_transaction_id: ticket, file_attachment_id: ticket?.one('file-attachments') },
  };
}

export const ticketCrawlHints = crawlHints({
  neverEmpty: ['material-transactions.new'],
  routes: {
    'material-suppliers.show.material-transactions.show': {
      params(db) {
        const { ticket, ids } = photographedTicket(db);
        return { ...ids, material_supplier_id: ticket?.one('material-supplier') };
      },
    },
    'developers.show.eticketing.show': {
      params: (db) => ({
        job_production_plan_id: db
          .all('job-production-plans')
          .find(
            (plan) =>
              plan.one('developer') === db.get('developers', 1) &&
              plan.many('material-transactions').some((ticket) => ticket.text('status') === 'accepted'),
          ),
      }),
    },
    'truckers.show.shifts.show.material-transactions': {
      params(db) {
        const { ticket, ids } = photographedTicket(db);
        const shift = ticket?.one('tender-job-schedule-shift');
        return { ...ids, shift_id: shift, trucker_id: shift?.one('accepted-trucker') };
      },
    },
    'customers.show.shifts.show.material-transactions': {
      params(db) {
        const { ticket, ids } = photographedTicket(db);
        const jobShift = ticket?.one('tender-job-schedule-shift.job-schedule-shift');
        return {
          ...ids,
          shift_id: jobShift?.one('accepted-customer-tender-job-schedule-shift'),
          customer_id: jobShift?.one('job.customer'),
        };
      },
    },
  },
});
