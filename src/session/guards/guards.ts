import type { Behaviour } from '@core/router/behaviour';
import type { Right } from '../rights/rights';
import { requireThat, type GuardOptions } from './require-that';

export const defaultAllowedAdminOnly: readonly Right[] = ['isAdmin'];

/** Admits whoever has one of the rights. */
export function requireAnyRight(rights: readonly Right[], options?: GuardOptions): Behaviour {
  return requireThat((user) => user.resolve(rights), options);
}
