const LINES = [
  'service-type-unit-of-measure-quantities',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure.unit-of-measure',
  'service-type-unit-of-measure-quantities.service-type-unit-of-measure.service-type',
];

const JOB = ['job-schedule-shift', 'job-schedule-shift.job', 'job-schedule-shift.job.job-production-plan'];

const under = (path: string, keys: readonly string[]) => [path, ...keys.map((key) => `${path}.${key}`)];

export const DRIVER_DAY_INCLUDES = [
  'trucker',
  'tractor',
  'trailer',
  'trailer.tractor',
  ...under('tender-job-schedule-shifts', [
    'trucker-shift-set',
    ...JOB,
    ...under('time-cards', ['driver', 'invoices']),
    ...under('seller-operations-contact', under('trucker-memberships', ['organization'])),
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
  ...under('time-cards', ['time-card-status-changes', ...LINES]),
].join(',');

export const CARD_INCLUDES = [
  ...under('tender-job-schedule-shift', ['accepted-trucker', 'trailer', ...JOB, 'seller-operations-contact']),
  'time-card-status-changes',
  ...LINES,
].join(',');
