import type { LinkTarget } from '@core/router/link-target';
import type { Owner } from '@core/services/owner';
import type { Maybe } from '@lib/values/presence';
import { MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import { MembershipOptions } from '@session/user/membership-options';

interface Ticket {
  use: Owner['use'];
  id: string;
  materialSupplier: Maybe<{ id: string; brokerId: string | null }>;
}

interface HauledShift {
  id: string;
  acceptedTrucker: Maybe<{ id: string; brokerId: string | null }>;
}

/** Returns the ticket's page. A trucker's people may not open the supplier's pages, so they see it under their own shift. */
export function linkToTicket(ticket: Ticket, shift: Maybe<HauledShift>): LinkTarget {
  const { hasAccessToAnyBroker, hasAccessToAnyTrucker } = ticket.use(MembershipOptions);
  const trucker = shift?.acceptedTrucker;
  const id = { material_transaction_id: ticket.id };

  if (trucker && hasAccessToAnyTrucker && !hasAccessToAnyBroker)
    return {
      to: `${TRUCKER}.shifts.show.material-transactions.show`,
      params: { branch_id: trucker.brokerId ?? '', trucker_id: trucker.id, shift_id: shift.id, ...id },
    };

  const supplier = ticket.materialSupplier;
  return {
    to: `${MATERIAL_SUPPLIER}.material-transactions.show`,
    params: { branch_id: supplier?.brokerId ?? '', material_supplier_id: supplier?.id ?? '', ...id },
  };
}
