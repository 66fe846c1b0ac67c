import type { Query } from '@data/server/query';

export const SUMMARY_PLAN = 'job-production-plan.show.summary.job-production-plan';

export const SUMMARY_QUERY: Query = {
  include: [
    { customer: ['broker'] },
    'business-unit',
    'planner',
    'project-manager',
    'project',
    'job-site',
    'start-site',
    'safety-meeting',
    'incidents',
    'labor-requirements',
    'equipment-requirements',
    'lineup-job-production-plans',
    { 'job-schedule-shifts': ['accepted-driver'] },
    { 'job-production-plan-segments': ['material-type', 'production-measurement'] },
    { 'job-production-plan-material-sites': ['material-site'] },
    { 'job-production-plan-trailer-classifications': ['trailer-classification'] },
    {
      'job-production-plan-material-types': [
        'material-type',
        'material-site',
        'unit-of-measure',
        {
          'job-production-plan-material-type-quality-control-requirements': [
            'quality-control-classification',
          ],
        },
      ],
    },
  ],
  meta: {
    job_production_plan: 'contacts,span_hours,default_lbs_per_cubic_ft',
    job_schedule_shift: 'lineup_statuses,time_card_status',
  },
};
