const PLANNED = 'job-schedule-shift';
const WORKED = 'accepted-broker-tender-job-schedule-shift';

const beneath = (path: string, ...names: string[]) => [path, ...names.map((name) => `${path}.${name}`)];

export const CUSTOMER_LIST_INCLUDES = [
  'tender',
  PLANNED,
  ...beneath(
    `${PLANNED}.job`,
    'customer',
    'job-site',
    'job-production-plan',
    'material-sites',
    'material-types',
  ),
  ...beneath(
    WORKED,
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
  PLANNED,
  ...beneath(
    `${PLANNED}.job`,
    'job-production-plan',
    'material-sites',
    'material-types',
    'job-site',
    'customer',
  ),
  `${PLANNED}.accepted-trucker`,
  'tender',
  'seller-operations-contact',
  'service-events',
  'time-cards',
  'trailer',
  'tractor',
  'material-transactions',
  ...beneath('trips', 'tender-job-schedule-shift', 'material-transactions'),
  WORKED,
  'accepted-trucker',
  ...beneath('current-driver-assignment-acknowledgements', 'created-by'),
].join(',');
