/** The statuses of the incidents in lists. "abandoned" is missing, because such incidents are never shown. */
export const LISTED_INCIDENT_STATUSES: readonly string[] = ['open', 'closed', 'processing', 'parked'];

/** The relationships that a `ReportIncident` needs to show its subject and its link. */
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
