import type { IncludeTree } from '@data/records/includes';

export const SHIFT_INCLUDES: IncludeTree = [
  'seller-operations-contact',
  'accepted-trucker',
  'tractor',
  'trailer',
  'service-events',
  'expected-time-of-arrivals',
  'current-driver-assignment-acknowledgements',
  'time-cards',
  'time-card-pre-approval.created-by',
  {
    'job-schedule-shift': [
      'customer',
      'job-site',
      'start-site',
      {
        job: [
          'material-types',
          'material-sites',
          {
            'job-production-plan': [
              'developer.broker',
              'equipment-movement-trip',
              'job-production-plan-material-sites.material-site',
              'job-production-plan-material-types.material-type',
            ],
          },
        ],
      },
    ],
  },
];

export const DRIVER_DAY_INCLUDES = [
  'driver',
  'tractor',
  'trucker',
  'trucker.broker',
  'odometer-readings',
  'fuel-consumption-readings',
  'odometer-readings.unit-of-measure',
  'odometer-readings.tractor',
  'fuel-consumption-readings.unit-of-measure',
  'fuel-consumption-readings.tractor',
];

export const TICKET_INCLUDES: IncludeTree = [
  'tender-job-schedule-shift',
  'source',
  'material-type',
  'material-unit-of-measure-quantities.unit-of-measure',
  'diversion.new-job-site',
  { trip: ['origin', 'destination'] },
];
