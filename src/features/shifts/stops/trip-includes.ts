const MOVE = 'stops.stop-requirements.requirement';

const servedPlan = (side: string) => [
  `${MOVE}.${side}-requirement`,
  `${MOVE}.${side}-requirement.job-production-plan.customer`,
  `${MOVE}.${side}-requirement.job-production-plan.broker`,
];

export const TRIP_INCLUDES = [
  'broker',
  'job-production-plan',
  'job-production-plan.customer',
  'stops',
  'stops.trip',
  'stops.location',
  'stops.stop-completion',
  'stops.stop-requirements',
  'stops.stop-requirements.stop',
  MOVE,
  `${MOVE}.broker`,
  `${MOVE}.origin`,
  `${MOVE}.destination`,
  `${MOVE}.equipment`,
  `${MOVE}.equipment.equipment-classification`,
];

/** Customers also see the files, and the plan for which each machine is moved. */
export const CUSTOMER_TRIP_INCLUDES = [
  ...TRIP_INCLUDES,
  'stops.stop-completion.file-attachments',
  `${MOVE}.customer`,
  ...servedPlan('inbound'),
  ...servedPlan('outbound'),
  `${MOVE}.file-attachments`,
];
