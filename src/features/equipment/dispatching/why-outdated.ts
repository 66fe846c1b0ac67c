import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { hoursBetween } from '@lib/dates/instant';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { isOpenAndOnHold } from '@records/plans/status/setback-of';

/**
 * Returns why a move no longer suits its plans, such as "Elm Court is cancelled", or its trip. A change of a plan does not change
 * its moves, and a change of a move does not change its trip.
 */
export function whyOutdated(movement: Movement): string | undefined {
  const { inboundRequirement: need, outboundRequirement: previousNeed, equipmentId, isDropped } = movement;
  const { destinationAtMax: arrivesBy } = movement;
  if (isDropped) return undefined;

  if (previousNeed?.startAtEffective && arrivesBy && arrivesBy <= previousNeed.startAtEffective)
    return `${previousNeed.jobProductionPlan?.formattedJobName ?? 'The plan that it leaves'} now starts only after that`;

  const whyOffCrew = whyNotOnCrew(need, equipmentId) ?? whyNothingToFetch(previousNeed, equipmentId);
  if (whyOffCrew) return whyOffCrew;

  const { startAtEffective: startAt, jobProductionPlan: plan } = need ?? {};
  // An arrival some hours after the plan's start is fine, because some machines are needed only later in the day.
  return plan && startAt && arrivesBy && hoursBetween(startAt, arrivesBy) > 12
    ? `${plan.formattedJobName} now starts long before that`
    : whyElsewhere(movement);
}

/** If the plan that the machine leaves has lost it, there is nothing to fetch, unless a lowboy has brought it there before. */
function whyNothingToFetch(need: Movement['outboundRequirement'], equipmentId: Movement['equipmentId']) {
  const reason = whyNotOnCrew(need, equipmentId);
  const move = reason && need?.inboundMovementRequirement;

  return move && move.equipmentId === equipmentId && move.isPlaced && !move.isAhead ? undefined : reason;
}

/** Returns "Elm Court is on hold" or "Elm Court now has Paver 3", or undefined if the machine is on the plan's crew. */
function whyNotOnCrew(
  need: Movement['inboundRequirement'],
  equipmentId: Movement['equipmentId'],
): string | undefined {
  const plan = need?.jobProductionPlan;
  if (!plan) return undefined;

  const { formattedJobName: job, status } = plan;
  if (isCalledOff(plan)) return `${job} is ${status ?? 'called off'}`;
  if (isOpenAndOnHold(plan)) return `${job} is on hold`;
  if (!need.resourceId) return `Not assigned to ${job} yet`;

  return need.resourceId === equipmentId
    ? undefined
    : `${job} now has ${formatEquipmentLabel(need.resource) || 'another machine'}`;
}

/** "Now to be dropped at North Gate, but the trip goes to Elm Court". The driver sees only the trip's places. */
function whyElsewhere({ stopRequirements }: Movement): string | undefined {
  const moved = stopRequirements.find(
    ({ location, stop }) => location && stop?.locationId && stop.locationId !== location.id,
  );
  if (!moved) return undefined;

  const act = moved.kind === 'origin' ? 'picked up' : 'dropped';
  const place = moved.location?.name ?? 'a new place';
  const formerPlace = moved.stop?.location?.name ?? 'the old one';

  return `Now to be ${act} at ${place}, but the trip goes to ${formerPlace}`;
}
