import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

/** A tender's page, under the trucker or the customer that the branch deals with. */
export function tenderLink(tender: RecordOf<'tender'>): LinkTarget {
  const { id: tender_id, buyerId, sellerId } = tender;

  return tender.isA('broker-tender')
    ? { to: `${TRUCKER}.tenders.show`, params: { branch_id: buyerId, trucker_id: sellerId, tender_id } }
    : { to: `${CUSTOMER}.tenders.show`, params: { branch_id: sellerId, customer_id: buyerId, tender_id } };
}
