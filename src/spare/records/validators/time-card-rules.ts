import type { Verdict } from '@core/validation/rule';
import { isBlank, type Maybe } from '@lib/values/presence';

export function checkTimeCardApproved(card: Maybe<{ isApproved: boolean }>): Verdict {
  return card?.isApproved || 'Time Card needs to be approved';
}

/** For an entry of a card's material quantities. */
export function checkMaterialTypeChosen(
  unit: Maybe<{ isMaterial: boolean }>,
  materialTypeId: unknown,
): Verdict {
  return !(unit?.isMaterial && isBlank(materialTypeId)) || 'Needs a material type to be selected';
}
