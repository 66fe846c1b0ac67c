const PLANNED_SHIFT = 'job-schedule-shift';
const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

const beneath = (path: string, ...names: string[]) => [path, ...names.map((name) => `${path}.${name}`)];

export const CUSTOMER_LIST_INCLUDES = [
  'tender',
  PLANNED_SHIFT,
  ...beneath(
    `${PLANNED_SHIFT}.job`,
    'customer',
    'job-site',
    'job-production-plan',
    'material-sites',
    'material-types',
  ),
  ...beneath(
    WORKING_SHIFT,
    'tender',
    'accepted-trucker',
    'trailer',
    'tractor',
    'seller-operations-contact',
    'time-cards',
    'material-transactions',
    'trips',
    'trips.material-transactions',
  ),
].join(',');

export const TRUCKER_LIST_INCLUDES = [
  PLANNED_SHIFT,
  ...beneath(
    `${PLANNED_SHIFT}.job`,
    'job-production-plan',
    'material-sites',
    'material-types',
    'job-site',
    'customer',
  ),
  `${PLANNED_SHIFT}.accepted-trucker`,
  'tender',
  'seller-operations-contact',
  'service-events',
  'time-cards',
  'trailer',
  'tractor',
  'material-transactions',
  ...beneath('trips', 'tender-job-schedule-shift', 'material-transactions'),
  WORKING_SHIFT,
  'accepted-trucker',
  ...beneath('current-driver-assignment-acknowledgements', 'created-by'),
].join(',');
