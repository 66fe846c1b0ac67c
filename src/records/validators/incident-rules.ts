import type { Verdict } from '@core/validation/rule';
import type { Maybe } from '@lib/values/presence';

interface Natured {
  natures: Maybe<readonly string[]>;
  validNatures: Maybe<readonly string[]>;
}

/** Checks the natures of a liability or safety incident. Until the server has listed the valid ones, all are accepted. */
export function checkNatures({ natures, validNatures }: Natured): Verdict {
  if (!natures || !validNatures?.length) return true;

  return natures.every((nature) => validNatures.includes(nature)) || 'Must be have valid natures';
}

/** Checks that a machine is on the incident's plan. Load the plan's equipment requirements first. */
export function checkEquipmentOnPlan(
  equipmentId: Maybe<string>,
  plan: Maybe<{ equipmentRequirements: readonly { equipmentId: Maybe<string> }[] }>,
): Verdict {
  if (!equipmentId) return true;
  if (!plan) return 'cannot be related to a production incident not related to a job production plan';

  return (
    plan.equipmentRequirements.some((requirement) => requirement.equipmentId === equipmentId) ||
    'must be related to an equipment requirement on the job production plan'
  );
}
