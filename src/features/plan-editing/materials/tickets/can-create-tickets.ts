import type { Maybe } from '@lib/values/presence';

interface Material {
  readonly isUserTicketMaker: boolean;
  readonly materialSite: Maybe<{ materialTransactionIntegration: Maybe<boolean> }>;
}

/** Returns true if some material's tickets do not come from a connected scale. */
export function canCreateTickets(materials: readonly Material[]): boolean {
  return materials.some(
    ({ materialSite, isUserTicketMaker }) =>
      !materialSite?.materialTransactionIntegration || isUserTicketMaker,
  );
}
