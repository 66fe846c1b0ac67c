import type { Row } from '@demo/database/row';

/** A card whose invoices were voided waits to be billed again. */
export function isInvoiced(card: Row, type = 'invoices'): boolean {
  return card.many('invoices').some((invoice) => invoice.is(type) && invoice.text('status') !== 'voided');
}
