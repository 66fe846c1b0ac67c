import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import type { IncludeTree } from '@data/records/includes';
import { STUOM_INCLUDES } from '@records/units/service-type-unit-of-measure';
import { pageTitle } from '@session/layout/title-bar';
import { TRUCKER } from '@session/navigation/perspectives';

const INCLUDES: IncludeTree = [
  'broker',
  'customer',
  'trucker',
  'driver',
  'tractor',
  'trailer',
  'invoices',
  'job-production-plan',
  'accepted-customer-tender-job-schedule-shift',
  'tender-job-schedule-shift.job-schedule-shift.job.job-production-plan',
  'time-card-status-changes.changed-by',
  'time-card-payroll-certification',
  'time-card-approval-audit.user',
  'file-attachments',
  { 'service-type-unit-of-measure-quantities': STUOM_INCLUDES },
];

const TRUCKER_INCLUDES = [
  'job.service-type-unit-of-measures',
  'tender-job-schedule-shift.time-card-pre-approval',
  'tender-job-schedule-shift.time-card-pre-approval.created-by',
];

/** Loads the card once for its page and for the screens beneath it. */
export class TimeCardRoute extends Route {
  readonly perspective = this.routeName.startsWith(TRUCKER) ? 'trucker' : 'customer';

  override behaviours = [
    pageTitle(
      () => `${this.perspective === 'trucker' ? '' : 'Time Card '}#${this.param('time_card_id')}`,
      () => `Time Card #${this.param('time_card_id')}`,
    ),
  ];

  override modelTask = recordTask(this, 'time-card', 'time_card_id', {
    include: [...INCLUDES, ...(this.perspective === 'trucker' ? TRUCKER_INCLUDES : [])],
    meta: {
      time_card: 'current_user_can_update_time_card,is_payroll_certification_required,current_user_can_audit',
      time_card_approval_audit: 'current_user_can_destroy',
    },
  });
}
