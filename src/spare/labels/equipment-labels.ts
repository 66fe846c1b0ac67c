import { joinDistinct } from '@lib/text/join';
import { MISSING, presence, type Maybe } from '@lib/values/presence';

type Numbered = Maybe<{ number?: Maybe<string> }>;

export function formatEquipmentNumbers(equipment: readonly Numbered[]): string {
  return joinDistinct(...equipment.map((piece) => piece?.number));
}

/** A straight truck is its own trailer, so its number is shown once. */
export function rigEquipmentNumber(
  { tractor, trailer }: { tractor?: Numbered; trailer?: Numbered },
  which: 'tractor' | 'trailer',
): string {
  if (which === 'tractor') return presence(tractor?.number) ?? MISSING;
  return trailer?.number === tractor?.number ? MISSING : (trailer?.number ?? '');
}
