import type { Query } from '@data/server/query';

/** The query for the read-only shifts of a plan. */
export const SHIFTS_QUERY: Query = {
  include: [
    'accepted-driver',
    'material-purchase-order-releases',
    'job',
    'customer',
    { 'accepted-broker-tender-job-schedule-shift': ['seller-operations-contact', 'trailer', 'tractor'] },
    'accepted-customer-tender-job-schedule-shift',
    'job.job-production-plan',
    'job.material-sites',
    'trailer-classification',
    {
      'lineup-job-schedule-shift': [
        'lineup-dispatch-shift',
        'driver',
        'trailer-classification',
        'trucker',
        'lineup',
      ],
    },
    'start-site',
    {
      'tender-job-schedule-shifts': [
        'seller-operations-contact',
        'trailer',
        'tractor',
        'time-card-pre-approval',
        'broker-tender.seller',
      ],
    },
  ],
  fields: {
    'job-schedule-shifts':
      'start-at,start-at-min,start-at-max,start-site-type,cancelled-at,expected-material-transaction-tons,' +
      'expected-material-transaction-count,dispatch-instructions,lineup-job-schedule-shift,' +
      'trailer-classification,job,is-managed,is-flexible,is-planned-productive',
    'tender-job-schedule-shifts':
      'cancelled-at,tender-type,time-card-pre-approval,is-expecting-time-card,' +
      'is-expecting-material-transactions,expecting-material-transactions-message',
    jobs: 'id,job-production-plan,material-sites',
    'lineup-job-schedule-shifts':
      'trucker,trailer-classification,is-ready-to-dispatch,is-brokered,trailer-classification-equivalent-type,' +
      'driver,has-lineup-dispatch-shift,is-expecting-time-card,lineup',
    'job-sites': 'name',
    'job-production-plans': 'status,id',
    'material-sites': 'name',
    users: 'name,mobile-number-formatted,mobile-number',
    truckers: 'company-name,manage-driver-assignment-acknowledgement',
    'trailer-classifications': 'name',
    trailers: 'number',
    tractors: 'number,plate-number',
  },
  meta: {
    job_schedule_shift: 'lineup_statuses,accepted_shift_assignment,time_card_status',
    job_production_plan: '-default',
    user: 'driver_experience',
    tender_job_schedule_shift: 'driver_experience',
  },
};
