import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { hoursBetween } from '@lib/dates/instant';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { isCalledOff } from '@records/plans/status/is-called-off';

/**
 * Returns why a move no longer suits its plans, such as "Elm Court is cancelled". A change of a plan does not change its moves.
 */
export function whyOutdated(movement: Movement): string | undefined {
  const { inboundRequirement: need, outboundRequirement: previousNeed, equipmentId, completedAt } = movement;
  const { destinationAtMax: arrivesBy } = movement;
  if (completedAt) return undefined;

  if (previousNeed?.startAtEffective && arrivesBy && arrivesBy <= previousNeed.startAtEffective)
    return `${previousNeed.jobProductionPlan?.formattedJobName ?? 'The plan that it leaves'} now starts only after that`;

  const plan = need?.jobProductionPlan;
  if (!plan) return undefined;

  const { formattedJobName: job, status } = plan;
  if (isCalledOff(plan)) return `${job} is ${status ?? 'called off'}`;
  if (need.resourceId !== equipmentId)
    return `${job} now has ${formatEquipmentLabel(need.resource) || 'no such machine'}`;

  // An arrival some hours after the plan's start is fine, because some machines are needed only later in the day.
  return need.startAtEffective && arrivesBy && hoursBetween(need.startAtEffective, arrivesBy) > 12
    ? `${job} now starts long before that`
    : undefined;
}
