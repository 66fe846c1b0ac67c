import type { IncludeTree } from '@data/records/includes';

export const BOARD_PLAN = 'job-production-plan.schedule.job-production-plan';

export const BOARD_INCLUDES: IncludeTree = [
  { customer: ['broker'] },
  'business-unit',
  'planner',
  'project-manager',
  'project',
  { 'job-production-plan-segments': ['production-measurement'] },
  { 'job-production-plan-material-types': ['material-site', 'material-type'] },
  { 'job-production-plan-display-unit-of-measures': ['unit-of-measure'] },
];
