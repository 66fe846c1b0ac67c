import type { IncludeTree } from '@data/records/includes';
import { statuses } from '@records/plans/status/plan-statuses';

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

/** The server leaves abandoned plans out unless their status is named, even when they are asked for by id. */
export const OF_ANY_STATUS = { status: statuses.join(',') };
