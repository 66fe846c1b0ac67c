/** Abandoned incidents are never listed. */
export const LISTED_INCIDENT_STATUSES: readonly string[] = ['open', 'closed', 'processing', 'parked'];

/**
 * The relationships that a row of `incident.report.incident` needs for its subject and its link. The fields follow from the light
 * copies.
 */
export const INCIDENT_REPORT_INCLUDES = [
  'subject',
  'broker',
  'job-production-plan',
  'job-production-plan.planner',
  'job-production-plan.project-manager',
  'tender-job-schedule-shift',
  'tender-job-schedule-shift.accepted-trucker',
  'tender-job-schedule-shift.broker-tender',
  'job-production-plan.customer',
  'job-production-plan.customer.broker',
];
