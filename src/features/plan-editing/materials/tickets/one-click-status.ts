import type { Maybe } from '@lib/values/presence';

interface Material {
  readonly isUserTicketMaker: boolean;
  readonly materialType: Maybe<{ startSiteType: Maybe<string> }>;
}

/** Returns the reasons why a driver cannot make this material's tickets with one click. */
export function oneClickObstacles(tonsPerCycle: Maybe<number>, material: Material): string[] {
  return [
    !tonsPerCycle && 'Tons Per Cycle not set',
    !material.isUserTicketMaker && 'Material site ticket maker is material site; should be user',
    !material.materialType?.startSiteType && 'Start site type is not set at the material type level',
  ].filter((reason) => reason !== false);
}

export function oneClickStatus(tonsPerCycle: Maybe<number>, materials: readonly Material[]) {
  const enabled = materials.filter((material) => oneClickObstacles(tonsPerCycle, material).length === 0);

  if (enabled.length === 0) return 'Disabled';
  return enabled.length === materials.length ? 'Enabled' : 'Some Materials/Sites Enabled';
}
