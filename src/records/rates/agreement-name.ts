import type { RateAgreement } from './rate-agreement';

/** Returns the agreement's number if it has no name. */
export function agreementName({ name, id }: Pick<RateAgreement, 'name' | 'id'>): string {
  return name || `Rate Agreement #${id}`;
}
