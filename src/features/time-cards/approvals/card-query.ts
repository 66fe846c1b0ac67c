import type { Query } from '@data/server/query';

export const SHIFT_META = {
  job_schedule_shift: 'accepted_shift_assignment,job_production_plan_job_name,job_production_plan_job_number',
};

export const CARD_QUERY = {
  include: [
    'customer,trucker,broker,job-schedule-shift,accepted-customer-tender-job-schedule-shift,tender-job-schedule-shift',
    'invoices,file-attachments',
    'time-card-status-changes.changed-by',
    'service-type-unit-of-measure-quantities.service-type-unit-of-measure.service-type',
    'service-type-unit-of-measure-quantities.service-type-unit-of-measure.unit-of-measure',
  ].join(','),
  meta: SHIFT_META,
} satisfies Query;
