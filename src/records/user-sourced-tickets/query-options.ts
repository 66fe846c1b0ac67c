import type { Query } from '@data/server/query';

const JOB_SHIFT = ['accepted-driver', { job: ['customer', 'job-production-plan.project'] }];

/**
 * Pass these with every query for `user-sourced-material-transaction.material-transaction`. All screens then have the same
 * fields.
 */
export const QUERY_OPTIONS = {
  include: [
    'material-type',
    'material-site.material-supplier.broker',
    'material-unit-of-measure-quantities.unit-of-measure',
    'material-transaction-cost-code-allocation.cost-codes',
    'diversion.material-transaction',
    'sales-customer',
    'source',
    'file-attachments',
    'tender-job-schedule-shift',
    {
      trip: [
        'origin',
        'destination',
        { 'tender-job-schedule-shift': ['accepted-trucker', { 'job-schedule-shift': JOB_SHIFT }] },
      ],
    },
  ],
  meta: {
    file_attachment: 'textraction_data',
    job_schedule_shift: 'accepted_shift_assignment,job_production_plan_job_name',
  },
} satisfies Query;
