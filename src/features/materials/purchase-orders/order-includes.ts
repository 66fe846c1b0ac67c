export const INCLUDES = [
  'material-supplier',
  'material-site',
  'broker',
  'material-type',
  'unit-of-measure',
  'releases',
  'customer',
  'job-site',
  'releases.trucker',
  'releases.redemption',
  'releases.tender-job-schedule-shift',
].join(',');

export const RELEASE_INCLUDES = 'tender-job-schedule-shift,trucker,purchase-order';
