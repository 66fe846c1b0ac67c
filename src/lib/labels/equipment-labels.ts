import { joinDistinct } from '../text/join';
import { MISSING, presence, type Maybe } from '../values/presence';

interface NamedEquipment {
  id?: Maybe<string>;
  nickname?: Maybe<string>;
  externalEquipmentId?: Maybe<string>;
}

type Numbered = Maybe<{ number?: Maybe<string> }>;

export function formatEquipmentLabel(equipment: Maybe<NamedEquipment>): string {
  if (!equipment) return '';
  if (!equipment.id) return 'No id';
  return joinDistinct(equipment.nickname, equipment.externalEquipmentId) || `#${equipment.id}`;
}

/** @public */
export function formatEquipmentNumbers(equipment: readonly Numbered[]): string {
  return joinDistinct(...equipment.map((piece) => piece?.number));
}

/**
 * A straight truck is its own trailer, so its number is shown once.
 * @public
 */
export function rigEquipmentNumber(
  { tractor, trailer }: { tractor?: Numbered; trailer?: Numbered },
  which: 'tractor' | 'trailer',
): string {
  if (which === 'tractor') return presence(tractor?.number) ?? MISSING;
  return trailer?.number === tractor?.number ? MISSING : (trailer?.number ?? '');
}
