import { SITE_EVENT_META } from '@records/shifts/site-event';
import { pageTitle } from '@session/layout/title-bar';
import { CUSTOMER } from '@session/navigation/perspectives';
import { TicketRoute } from './ticket.route';

const JOB = 'trip.tender-job-schedule-shift.job-schedule-shift.job';

export class CustomerTicketRoute extends TicketRoute {
  override behaviours = [pageTitle('Ticket')];
  readonly listing = `${CUSTOMER}.shifts.show` as const;

  protected override readonly query = {
    include: [
      'material-type',
      'material-mix-design',
      'material-mix-design.material-type',
      'material-mix-design.material-type.material-supplier',
      'file-attachments',
      'file-attachments.created-by',
      'trip',
      'trip.origin',
      'trip.destination',
      'trip.tender-job-schedule-shift',
      'trip.tender-job-schedule-shift.job-schedule-shift',
      JOB,
      'job-production-plan',
      `${JOB}.customer`,
      `${JOB}.material-sites.material-supplier`,
      'trip.tender-job-schedule-shift.tender.seller',
      'material-unit-of-measure-quantities',
      'material-unit-of-measure-quantities.unit-of-measure',
      'material-transaction-status-changes',
      'material-transaction-status-changes.changed-by',
      'material-site',
      'material-supplier',
      'comments',
      'comments.created-by',
      'site-events',
    ].join(','),
    meta: {
      job_schedule_shift: 'accepted_shift_assignment',
      ...SITE_EVENT_META,
    },
  };
}
