export const JPP_SHOW_META_OPTIONS = { job_production_plan: 'current_user_can_update' };

export const PLAN_SHOW_QUERY = {
  include: [
    'customer',
    'job-site',
    'business-unit',
    'planner',
    'project-manager',
    'project',
    'developer',
    'developer-references.developer-reference-type',
    'job-production-plan-status-changes.changed-by',
    'job-production-plan-status-changes.job-production-plan-cancellation-reason-type',
    'job-schedule-shifts',
    'labor-requirements',
    'equipment-requirements',
    'job-production-plan-segments.material-type',
    'job-production-plan-segments.material-site',
    'job-production-plan-material-sites.material-site',
    'job-production-plan-material-types.material-type',
    'job-production-plan-material-types.material-site',
    'job-production-plan-material-types.unit-of-measure',
    'job-production-plan-trailer-classifications.trailer-classification',
  ].join(','),
  meta: JPP_SHOW_META_OPTIONS,
};
