import type { IncludeTree } from '@data/records/includes';

const PLANNED_SHIFT: IncludeTree = [
  'customer',
  'start-site',
  'accepted-customer-tender-job-schedule-shift.tender',
  {
    job: ['job-site', 'material-sites', { 'job-production-plan': ['customer', 'job-site', 'business-unit'] }],
  },
];

/** Loads everything that a row shows. */
export const DRIVER_DAY_INDEX_QUERY = {
  includes: [
    'trucker',
    'driver',
    'broker',
    'trailer',
    'trailer-classification',
    'tractor',
    'time-sheet',
    {
      'tender-job-schedule-shifts': [
        'trailer',
        'tractor',
        'service-events',
        'incidents',
        'time-cards.invoices',
        { 'job-schedule-shift': PLANNED_SHIFT },
      ],
    },
  ] satisfies IncludeTree,
};

/** The relationships that can change on a day that is already listed. */
export const REFRESH_INCLUDES = [
  'trailer',
  'trailer-classification',
  'tractor',
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.time-cards',
  'time-sheet',
];

/** What to include with the shifts of the night before, to get their driver days. */
export const OVERNIGHT_INCLUDES: IncludeTree = [
  'tender',
  'tender.buyer',
  {
    'trucker-shift-set': [
      'trailer',
      'trailer-classification',
      'tractor',
      'trucker',
      'driver',
      'broker',
      'tender-job-schedule-shifts',
      'time-sheet',
    ],
  },
  'time-cards',
  'time-cards.invoices',
  { 'job-schedule-shift': PLANNED_SHIFT },
  'service-events',
];
