import type { RouteName } from '@core/router/route-name';
import type { Maybe } from '@lib/values/presence';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

/** A tender, or a light copy of one. */
interface LinkedTender {
  id: string;
  modelName: string;
  buyerId: Maybe<string>;
  sellerId: Maybe<string>;
}

/** Links a tender's page: under the trucker for a branch's tender, and under the customer for a customer's. */
export function tenderLink(
  { id, modelName, buyerId, sellerId }: LinkedTender,
  isToTrucker = modelName.endsWith('broker-tender'),
): { to: RouteName; params: Record<string, string> } {
  const [buyer, seller] = [buyerId ?? '', sellerId ?? ''];

  return isToTrucker
    ? { to: `${TRUCKER}.tenders.show`, params: { branch_id: buyer, trucker_id: seller, tender_id: id } }
    : { to: `${CUSTOMER}.tenders.show`, params: { branch_id: seller, customer_id: buyer, tender_id: id } };
}
