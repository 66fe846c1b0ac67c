import type { Behaviour } from '@core/router/behaviour';
import type { Right } from '../rights/rights';
import type { Denial } from './deny-admission';
import { requireThat } from './require-that';

export const defaultAllowedAdminOnly: readonly Right[] = ['isAdmin'];

/** Admits users who have at least one of the rights. */
export function requireAnyRight(rights: readonly Right[], denial?: Denial): Behaviour {
  return requireThat((user) => user.resolve(rights), denial);
}
