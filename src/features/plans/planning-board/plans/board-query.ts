/*
 * Names the record type and relations that the board loads, and tells whose plans they are.
 */
import type { IncludeTree } from '@data/records/includes';
import type { PlanOwner } from '@features/plans/templates/plan-owner';
import type { BoardPlan } from '../records/schedule';

export const BOARD_PLAN = 'job-production-plan.schedule.job-production-plan';

export const BOARD_INCLUDES: IncludeTree = [
  { customer: ['broker'] },
  'business-unit',
  'planner',
  'project-manager',
  'project',
  'job-production-plan-segments',
  { 'job-production-plan-material-types': ['material-site'] },
];

export function belongsToOwner(
  plan: BoardPlan,
  { organizationModelName, organizationId }: PlanOwner,
): boolean {
  // A broker is reached through the customer, so a plan without its customer loaded matches no
  // broker.
  return (organizationModelName === 'broker' ? plan.customer?.brokerId : plan.customerId) === organizationId;
}
