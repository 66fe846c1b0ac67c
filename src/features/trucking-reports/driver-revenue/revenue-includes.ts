const LINES = [
  'service-type-unit-of-measure-quantities',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure.unit-of-measure',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure.service-type',
];

const JOB = ['job-schedule-shift', 'job-schedule-shift.job', 'job-schedule-shift.job.job-production-plan'];

const withParts = (path: string, keys: readonly string[]) => [path, ...keys.map((key) => `${path}.${key}`)];

export const DRIVER_DAY_INCLUDES = [
  'trucker',
  'tractor',
  'trailer',
  'trailer.tractor',
  ...withParts('tender-job-schedule-shifts', [
    'trucker-shift-set',
    ...JOB,
    ...withParts('time-cards', ['driver', 'invoices']),
    ...withParts('seller-operations-contact', withParts('trucker-memberships', ['organization'])),
  ]),
].join(',');

export const SHIFT_INCLUDES = [
  'accepted-trucker',
  'trucker-shift-set',
  'trailer',
  'tractor',
  'trailer.tractor',
  ...JOB,
  'seller-operations-contact',
  ...withParts('time-cards', ['time-card-status-changes', ...LINES]),
].join(',');

export const CARD_INCLUDES = [
  ...withParts('tender-job-schedule-shift', [
    'accepted-trucker',
    'trailer',
    ...JOB,
    'seller-operations-contact',
  ]),
  'time-card-status-changes',
  ...LINES,
].join(',');
