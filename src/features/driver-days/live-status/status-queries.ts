import type { IncludeTree } from '@data/records/includes';
import { MIN_INCLUDES } from './records/status-driver-day';

const SHIFT_INCLUDES: IncludeTree = [
  'seller-operations-contact',
  'seller-operations-contact-draft',
  'service-events',
  'expected-time-of-arrivals',
  'time-cards',
  { 'trucker-shift-set': MIN_INCLUDES },
  {
    'job-schedule-shift': [
      'customer',
      'job-site',
      'start-site',
      {
        job: ['material-types', 'material-sites', { 'job-production-plan': ['business-unit', 'job-site'] }],
      },
    ],
  },
];

export const SHIFT_QUERY = { sort: 'id', include: SHIFT_INCLUDES };

/** The working shifts that have a driver, or are about to get one. */
export const WORKING_SHIFTS = {
  with_seller_operations_contact_assigned_or_drafted: true,
  cancelled: false,
  tender_type: 'BrokerTender',
  related_tender_status: 'accepted',
};

export const TICKET_QUERY = {
  sort: 'id',
  page: { limit: 25 },
  include: 'tender-job-schedule-shift,trip,material-type,trip.origin,trip.destination',
  fields: { 'tender-job-schedule-shifts': 'id' },
  meta: { 'material-transaction': 'material_type_display_name' },
};
