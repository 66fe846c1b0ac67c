import type { IncludeTree } from '@data/records/includes';
import { chunk } from '@lib/lists/chunk';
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

/** Keeps the address of a request within what servers accept. */
const IDS_PER_QUERY = 100;

/** The filters that bring these plans, one for each request. */
export function filtersForIds(ids: readonly string[]): Record<string, string>[] {
  return chunk(ids, IDS_PER_QUERY).map((batch) => ({ id: batch.join(','), ...OF_ANY_STATUS }));
}
