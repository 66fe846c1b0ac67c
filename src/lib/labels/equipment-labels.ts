import { joinDistinct } from '../text/join';
import type { Maybe } from '../values/presence';

interface NamedEquipment {
  id?: Maybe<string>;
  nickname?: Maybe<string>;
  externalEquipmentId?: Maybe<string>;
}

export function formatEquipmentLabel(equipment: Maybe<NamedEquipment>): string {
  if (!equipment) return '';
  if (!equipment.id) return 'No id';
  return joinDistinct(equipment.nickname, equipment.externalEquipmentId) || `#${equipment.id}`;
}
