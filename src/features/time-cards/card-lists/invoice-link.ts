import type { LinkTarget } from '@core/router/link-target';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

interface LinkedInvoice {
  id: string;
  modelName: string;
  /** Pass both ids, except for a link under the branch in view. */
  buyerId?: string | null;
  sellerId?: string | null;
}

/** Links an invoice's page under the organization in view. If there is none, it takes the invoice's customer or trucker. */
export function invoiceLink(invoice: LinkedInvoice, inView?: 'broker' | 'customer' | 'trucker'): LinkTarget {
  const { id: invoice_id, buyerId, sellerId } = invoice;
  const params = { invoice_id };

  if (invoice.modelName.endsWith('trucker-invoice')) {
    if (inView === 'broker') return { to: `${BRANCH}.invoices.truckers.show`, params };
    if (inView === 'customer') return { to: `${CUSTOMER}.invoices.truckers.show`, params };

    return {
      to: `${TRUCKER}.invoices.show`,
      params: { branch_id: buyerId, trucker_id: sellerId, invoice_id },
    };
  }

  return inView === 'broker'
    ? { to: `${BRANCH}.invoices.customers.show`, params }
    : { to: `${CUSTOMER}.invoices.show`, params: { branch_id: sellerId, customer_id: buyerId, invoice_id } };
}
