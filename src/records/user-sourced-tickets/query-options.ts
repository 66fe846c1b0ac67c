import type { Query } from '@data/server/query';

const JOB_SHIFT = ['accepted-driver', { job: ['customer', 'job-production-plan.project'] }];

/** Goes with every query of `user-sourced-material-transaction.material-transaction`, so that all screens load the same. */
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
